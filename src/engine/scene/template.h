// Templates: object trees, such as panels, that are read from a file once and then copied as often
// as needed.
//
//   SceneObject& panel = view->Instantiate(&canvas);   // named "UISetting(Clone)"
//
// For the text format, see template_text.h; for references to nodes and assets,
// template_reference.h.
#pragma once

#include <map>

#include "engine/files/json.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene.h"

namespace engine {

class AssetSource;
struct TemplateBlock;

// A template with one root. Its text can also have parts, such as clips, which fields use by name.
class ViewTemplate : public Asset {
  public:
    // Errors name the file, the line and the field.
    static Result<AssetRef<ViewTemplate>> Read(std::string_view text, std::string_view file,
                                               AssetSource& assets);

    SceneObject& Instantiate(SceneObject* parent = nullptr) const;
    // Returns the original tree, which is inactive. Use it only to look something up.
    const SceneObject& Root() const { return prototype_->Root(); }
    // Returns the parsed text if this template is a piece, which other templates can insert
    // (template_pieces.h). Otherwise returns null.
    std::shared_ptr<const std::vector<TemplateBlock>> Piece() const { return piece_; }

  protected:
    void Free() override { prototype_.reset(); }

  private:
    friend class SceneTemplate;

    const SceneObject& Prototype() const;

    std::unique_ptr<Building> prototype_;
    std::shared_ptr<std::vector<TemplateBlock>> piece_;
};

// Copies an existing object and everything below it, such as the inactive sample row of a list.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);

// Reads a text that contains only one part, such as the file of a clip or a mixer.
Result<AssetRef<Asset>> ReadTemplatePart(std::string_view text, std::string_view file);

// A template with any number of roots, which together form a scene.
class SceneTemplate : public Asset {
  public:
    static Result<AssetRef<SceneTemplate>> Read(std::string_view text, std::string_view file,
                                                AssetSource& assets);

    // Creates the scene. Other scenes stay open.
    Scene& Open(std::string sceneName) const;

  protected:
    void Free() override { roots_.clear(); }

  private:
    std::vector<AssetRef<ViewTemplate>> roots_;
};

// Registers a reader for a type of template part, such as "clip". For the block "clip Show", the
// reader gets the name "Show" and the fields of the block.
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
