// Templates and pictures as they lie in content/: for tools and tests that show a page of which no
// package was built.
#pragma once

#include <map>
#include <string>

#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"

class ContentFolder : public engine::AssetSource {
  public:
    // A template that may stand anywhere; what it names is found in the folder.
    engine::Result<engine::AssetRef<engine::ViewTemplate>> Read(const std::string& file);

    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override;

  private:
    std::map<std::string, engine::AssetRef<engine::Asset>, std::less<>> known_;
};
