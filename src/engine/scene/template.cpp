/*
 * Turns template text into inactive prototype trees and makes live copies of them. Reading parses
 * the text into blocks, expands pieces, reads the template's own parts and then builds each root
 * in two passes: the first creates nodes and components, the second sets fields, which can refer
 * to nodes anywhere in the tree. Helpers report errors by throwing TemplateError, which becomes a
 * message with file and line in the result. Copying a prototype also takes two passes, and
 * Building::Finish() then activates the copy. Prototypes stay in unfinished Buildings, so their
 * hooks do not run.
 */
#include "engine/scene/template.h"

#include <nlohmann/json.hpp>

#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template_pieces.h"
#include "engine/scene/template_place.h"
#include "engine/scene/template_words.h"

namespace engine {
namespace {

std::map<std::string, TemplatePartReader, std::less<>>& PartReaders() {
    // A static inside the function exists as soon as it is first used, so RegisterTemplatePart()
    // can be called while the static variables of other files are still being initialised.
    static std::map<std::string, TemplatePartReader, std::less<>> readers;
    return readers;
}

// The attributes that every node can have. UI nodes also have those of template_place.h.
struct NodeAttributes {
    bool active = true;
    Vector3 position, euler, scale{1, 1, 1};
};
BOOST_DESCRIBE_STRUCT(NodeAttributes, (), (active, position, euler, scale))

// Finds assets for the fields of a template: first among the template's own parts, such as clips,
// then among the assets of the game.
class OwnParts : public AssetSource {
  public:
    explicit OwnParts(AssetSource& others) : others_(others) {}

    void BeginLine(int line) override { others_.BeginLine(line); }
    AssetRef<Asset> Find(std::string_view path, const std::type_info& type) override {
        // An own part hides a game asset with the same name. The requested type is not compared
        // here.
        const auto own = parts.find(path);
        return own == parts.end() ? others_.Find(path, type) : own->second;
    }

    std::map<std::string, AssetRef<Asset>, std::less<>> parts;

  private:
    AssetSource& others_;
};

AssetRef<Asset> ReadPart(const TemplateBlock& block) {
    const auto reader = PartReaders().find(block.keyword);
    if (reader == PartReaders().end())
        throw TemplateError{block.line, fmt::format("there is no part type \"{}\"", block.keyword)};
    Json fields = Json::object();
    for (const TemplateBlock::Field& field : block.fields) fields[field.name] = field.value;
    const Result<AssetRef<Asset>> part = reader->second(block.name, fields);
    if (!part)
        throw TemplateError{block.line, block.keyword + " " + block.name + ": " + part.error};
    return *part;
}

void ReadAttributes(const TemplateBlock& node, SceneObject& object) {
    NodeAttributes attributes;
    for (const TemplateBlock::Field& field : node.fields) {
        // Reads each field on its own, as an object with one member, so that an error names the
        // line of that field. The values add up in attributes.
        RecordReader reader(Keys::Exact, UnknownKeys::Errors);
        if (!reader.Read(Json{{field.name, field.value}}, attributes))
            throw TemplateError{field.line, reader.Error()};
    }
    object.Transform().SetLocalPosition(attributes.position);
    object.Transform().SetLocalEuler(attributes.euler);
    object.Transform().SetLocalScale(attributes.scale);
    object.SetActive(attributes.active);
}

// Creates all nodes and components before any field is read, because fields can refer to them.
void MakeTree(const TemplateBlock& node, SceneObject& object) {
    ReadAttributes(node, object);
    for (const TemplateBlock& block : node.blocks) {
        // The keyword "/" marks a child node; other keywords name component types. The tree is
        // still inactive, so AddComponent() calls no hook.
        if (block.keyword == "/") {
            MakeTree(block, SceneObject::Create(block.name, &object));
        } else if (const ComponentType* type = FindComponentType(block.keyword)) {
            object.AddComponent(*type);
        } else {
            throw TemplateError{block.line, fmt::format("there is no component {}", block.keyword)};
        }
    }
}

// Sets a number to a named size, such as "title" (template_words.h). Returns false if the value is
// not the name of a size.
bool ReadSize(const ComponentField& field, const Json& value, Component& component,
              AssetSource& assets) {
    const std::optional<float> size = FindSizeWord(value);
    if (!size) return false;
    // JSON keeps integers and fractions apart, so a size of 24 is passed as 24 and not as 24.0,
    // while 13.5 stays a fraction.
    const bool isWhole = *size == std::floor(*size);
    // A separate reader leaves the first error in the reader of ReadField(), which is the one that
    // is reported.
    TemplateReader reader(component.Object(), assets);
    return field.read(reader, isWhole ? Json(static_cast<int>(*size)) : Json(*size), component);
}

void ReadField(const TemplateBlock::Field& field, Component& component, AssetSource& assets) {
    assets.BeginLine(field.line);
    TemplateReader reader(component.Object(), assets);
    std::string known;
    for (const ComponentField& candidate : FindFields(component.Type())) {
        if (candidate.name == field.name) {
            if (candidate.read(reader, field.value, component) ||
                ReadSize(candidate, field.value, component, assets))
                return;
            // Joins the field to the place within its value, so that messages read like
            // Type.field[2] or Type.field.part. Without such a place, a colon and the error
            // follow.
            const std::string where = reader.Field();
            const char* const joint = where.empty() ? ": " : where[0] == '[' ? "" : ".";
            // The value may come from the parameter of a piece, so the line doesn't show it.
            const std::string value =
                field.value.is_string() ? "=" + field.value.get<std::string>() : "";
            throw TemplateError{field.line, fmt::format("{}.{}{}{}{}", component.Type().name,
                                                        field.name, value, joint, reader.Error())};
        }
        known.append(known.empty() ? "" : ", ").append(candidate.name);
    }
    throw TemplateError{field.line, fmt::format("{} has no field {}; its fields are {}",
                                                component.Type().name, field.name, known)};
}

void FillTree(const TemplateBlock& node, SceneObject& object, AssetSource& assets) {
    // MakeTree() went through the same blocks in the same order, so these counters lead to the
    // objects it made. For a component, a node and a component, they give Components()[0],
    // Child(0) and Components()[1].
    int child = 0, component = 0;
    for (const TemplateBlock& block : node.blocks) {
        if (block.keyword == "/") {
            FillTree(block, object.Child(child++), assets);
            continue;
        }
        Component& filled = *object.Components()[component++];
        for (const TemplateBlock::Field& field : block.fields) ReadField(field, filled, assets);
        // Binds after the component's own fields are set. All nodes of the tree exist by now, but
        // components further down may still be unfilled.
        if (auto* bound = dynamic_cast<BoundComponent*>(&filled)) {
            const std::string error = bound->BindNodes();
            if (!error.empty()) throw TemplateError{block.line, filled.Type().name + ": " + error};
        }
    }
}

// Loads a piece, which is a template that other templates insert (template_pieces.h). Returns null
// if there is none.
std::shared_ptr<const TemplateBlocks> FindPieceIn(AssetSource& assets, const std::string& path) {
    const auto piece =
        std::dynamic_pointer_cast<ViewTemplate>(assets.Find(path, typeid(ViewTemplate)));
    return piece ? piece->Piece() : nullptr;
}

Result<std::vector<std::unique_ptr<Building>>> ReadRoots(const TemplateBlocks& source,
                                                         std::string_view file,
                                                         AssetSource& assets) {
    Result<std::vector<std::unique_ptr<Building>>> roots;
    try {
        TemplateBlocks blocks = ExpandPieces(source, [&](const std::string& path, int line) {
            assets.BeginLine(line);
            return FindPieceIn(assets, path);
        });
        OwnParts own(assets);
        // Reads all parts before the first root, so a node can use a part that stands below it in
        // the text.
        for (const TemplateBlock& block : blocks)
            if (block.keyword != "/") own.parts[block.name] = ReadPart(block);
        for (TemplateBlock& block : blocks) {
            if (block.keyword != "/") continue;
            ExpandPlaces(block);
            // The Building lies in the result from the start. If an error is thrown, it is freed
            // unfinished together with the result and runs no hook.
            SceneObject& root = roots->emplace_back(std::make_unique<Building>(block.name))->Root();
            MakeTree(block, root);
            FillTree(block, root, own);
        }
    } catch (const TemplateError& error) {
        roots.error = fmt::format("{}:{}: {}", file, error.line, error.what);
    }
    return roots;
}

void CopyTree(const SceneObject& from, SceneObject& to, TemplateCopy& copy) {
    copy.Add(from, to);
    to.Transform().SetLocalPosition(from.Transform().LocalPosition());
    to.Transform().SetLocalRotation(from.Transform().LocalRotation());
    to.Transform().SetLocalScale(from.Transform().LocalScale());
    to.SetActive(from.ActiveSelf());
    for (auto& component : from.Components())
        to.AddComponent(component->Type()).SetEnabled(component->Enabled());
    for (auto& child : from.Children())
        CopyTree(*child, SceneObject::Create(child->Name(), &to), copy);
}

void CopyFields(const SceneObject& from, SceneObject& to, TemplateCopy& copy) {
    // Both trees have the same shape, because CopyTree() added components and children in the
    // order of the original. Equal indexes therefore belong together.
    for (std::size_t i = 0; i < from.Components().size(); ++i) {
        const Component& component = *from.Components()[i];
        for (const ComponentField& field : FindFields(component.Type()))
            field.copy(component, *to.Components()[i], copy);
    }
    for (int i = 0; i < from.ChildCount(); ++i) CopyFields(from.Child(i), to.Child(i), copy);
}

std::unique_ptr<Building> Copy(const SceneObject& root, std::string name) {
    auto building = std::make_unique<Building>(std::move(name));
    TemplateCopy copy;
    // All nodes must be copied before the first field, because a field can refer to a node
    // anywhere in the tree.
    CopyTree(root, building->Root(), copy);
    CopyFields(root, building->Root(), copy);
    return building;
}

}  // namespace

SceneObject* TemplateReader::FindNode(const Json& json) {
    if (!json.is_string() || !json.get_ref<const std::string&>().starts_with('@')) {
        FailExpecting("a node, @Its/Path", json);
        return nullptr;
    }
    const std::string& path = json.get_ref<const std::string&>();
    if (path == "@") return &node_;
    // Searches below the node first, then below each ancestor, so the nearest match wins: "@Title"
    // finds a child before a sibling. The topmost node cannot be found by its name, because Find()
    // looks only at children.
    for (SceneObject* above = &node_; above; above = above->Parent())
        if (SceneObject* node = above->Find(std::string_view(path).substr(1))) return node;
    Fail("there is no node " + path);
    return nullptr;
}

SceneObject* TemplateCopy::Find(SceneObject* from) {
    // Fills the map at the first lookup, so pairs recorded later would be missed. An object
    // outside the copied tree is not in the map and is returned as it is, so the copy refers to
    // the same one.
    if (found_.empty()) found_.insert(pairs_.begin(), pairs_.end());
    const auto found = found_.find(from);
    return found == found_.end() ? from : found->second;
}

Result<AssetRef<ViewTemplate>> ViewTemplate::Read(std::string_view text, std::string_view file,
                                                  AssetSource& assets) {
    auto blocks = ParseTemplateText(text, file);
    if (!blocks) return {{}, blocks.error};
    auto roots = ReadRoots(*blocks, file, assets);
    if (roots && roots->size() != 1)
        roots.error = fmt::format("{}: expected one root, found {}", file, roots->size());
    if (!roots) return {{}, roots.error};
    auto view = std::make_shared<ViewTemplate>();
    view->name = roots->front()->Root().Name();
    view->prototype_ = std::move(roots->front());
    // Keeps the blocks as they were written, before pieces were expanded. They are moved last,
    // because ReadRoots() needs them.
    if (IsPiece(*blocks)) view->piece_ = std::make_shared<TemplateBlocks>(std::move(*blocks));
    return {view, {}};
}

const SceneObject& ViewTemplate::Prototype() const {
    if (!prototype_) throw std::logic_error(name + " is unloaded and cannot be instantiated");
    return prototype_->Root();
}

SceneObject& ViewTemplate::Instantiate(SceneObject* parent) const {
    return engine::Instantiate(Prototype(), parent);
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
    // A root "Row" becomes "Row(Clone)"; the objects below keep their names. Finish() hands the
    // tree to the parent or the active scene, so the reference outlives the Building.
    return Copy(original, original.Name() + "(Clone)")->Finish(parent);
}

Result<AssetRef<SceneTemplate>> SceneTemplate::Read(std::string_view text, std::string_view file,
                                                    AssetSource& assets) {
    const auto blocks = ParseTemplateText(text, file);
    if (!blocks) return {{}, blocks.error};
    auto roots = ReadRoots(*blocks, file, assets);
    if (!roots) return {{}, roots.error};
    auto scene = std::make_shared<SceneTemplate>();
    // Unlike a view, a scene may have any number of roots, even none. Each one gets its own
    // ViewTemplate, whose name is not set here, so Open() takes the name from the root object.
    for (auto& root : *roots) {
        auto part = std::make_shared<ViewTemplate>();
        part->prototype_ = std::move(root);
        scene->roots_.push_back(std::move(part));
    }
    return {scene, {}};
}

Scene& SceneTemplate::Open(std::string sceneName) const {
    if (!Exists()) throw std::logic_error("the scene " + sceneName + " is unloaded");
    Scene& scene = Scene::Create(std::move(sceneName));
    // Finishes the roots one by one, so the hooks of a root run before the later roots exist. The
    // new scene is the active one only if there was none before.
    for (const AssetRef<ViewTemplate>& root : roots_)
        Copy(root->Prototype(), root->Prototype().Name())->Finish(scene);
    return scene;
}

Result<AssetRef<Asset>> ReadTemplatePart(std::string_view text, std::string_view file) {
    const auto blocks = ParseTemplateText(text, file);
    if (!blocks) return {{}, blocks.error};
    if (blocks->size() != 1)
        return {{}, fmt::format("{}: expected one part, found {}", file, blocks->size())};
    try {
        return {ReadPart(blocks->front()), {}};
    } catch (const TemplateError& error) {
        return {{}, fmt::format("{}:{}: {}", file, error.line, error.what)};
    }
}

bool RegisterTemplatePart(std::string keyword, TemplatePartReader read) {
    // If the keyword is taken, emplace() keeps the first reader and the result is false.
    return PartReaders().emplace(std::move(keyword), read).second;
}

}  // namespace engine
