// Object trees that are written once and copied as often as they are needed.
//
//   SceneObject& panel = view->Instantiate(&canvas);   // named "UISetting(Clone)"
//
// How they are written: template_text.h. What they may refer to: template_reference.h.
#pragma once

#include <map>

#include "engine/files/json.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene.h"

namespace engine {

class AssetSource;
struct TemplateBlock;

// A text with one root. Beside it may stand parts, such as clips, to which its fields refer by
// name.
class ViewTemplate : public Asset {
  public:
    // A mistake is named with file, line and field.
    static Result<AssetRef<ViewTemplate>> Read(std::string_view text, std::string_view file,
                                               AssetSource& assets);

    SceneObject& Instantiate(SceneObject* parent = nullptr) const;
    // The tree itself, asleep: for those who only look something up in it.
    const SceneObject& Root() const { return prototype_->Root(); }
    // Its text, if it is one that others are made of: template_pieces.h.
    std::shared_ptr<const std::vector<TemplateBlock>> Piece() const { return piece_; }

  protected:
    void Free() override { prototype_.reset(); }

  private:
    friend class SceneTemplate;

    const SceneObject& Prototype() const;

    std::unique_ptr<Building> prototype_;
    std::shared_ptr<std::vector<TemplateBlock>> piece_;
};

// The same of an object that is there, such as a row that stands asleep in its list.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);

// A text that is nothing but one part: a clip or a mixer in a file of its own.
Result<AssetRef<Asset>> ReadTemplatePart(std::string_view text, std::string_view file);

// A text with any number of roots, which become a scene.
class SceneTemplate : public Asset {
  public:
    static Result<AssetRef<SceneTemplate>> Read(std::string_view text, std::string_view file,
                                                AssetSource& assets);

    // Beside those that are open.
    Scene& Open(std::string sceneName) const;

  protected:
    void Free() override { roots_.clear(); }

  private:
    std::vector<AssetRef<ViewTemplate>> roots_;
};

// Other blocks of a template: "clip Show" calls the reader that is registered for "clip" with the
// name and the fields of the block.
using TemplatePartReader =
    std::function<Result<AssetRef<Asset>>(std::string_view name, const Json& fields)>;
bool RegisterTemplatePart(std::string keyword, TemplatePartReader read);

template <class T>
bool RegisterTemplatePart(std::string keyword,
                          Result<AssetRef<T>> (*read)(std::string_view, const Json&)) {
    return RegisterTemplatePart(
        std::move(keyword), TemplatePartReader([read](std::string_view name, const Json& fields) {
            Result<AssetRef<T>> part = read(name, fields);
            return Result<AssetRef<Asset>>{std::move(*part), std::move(part.error)};
        }));
}

}  // namespace engine
