// Loads templates and images directly from the folder content/. Used by tools and tests that have
// no package.
#pragma once

#include <map>
#include <string>

#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"

class ContentFolder : public engine::AssetSource {
  public:
    // Reads a template from any folder. The assets to which it refers are loaded from content/.
    engine::Result<engine::AssetRef<engine::ViewTemplate>> Read(const std::string& file);

    engine::AssetRef<engine::Asset> Find(std::string_view path,
                                         const std::type_info& type) override;

  private:
    std::map<std::string, engine::AssetRef<engine::Asset>, std::less<>> known_;
};
