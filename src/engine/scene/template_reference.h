// References in templates: fields refer to nodes of their tree (@Panel/Title) and to assets
// (ui/icon.png). In a copy of the tree, they refer to the copied nodes.
#pragma once

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <unordered_map>

#include "engine/files/records.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Finds the assets to which a template refers.
class AssetSource {
  public:
    virtual ~AssetSource() = default;
    // Returns null if there is no such asset of this type.
    virtual AssetRef<Asset> Find(std::string_view path, const std::type_info& type) = 0;
    // Called before a line of the template is read that can refer to assets. For a reference in a
    // piece, this is the `use` line of the template.
    virtual void BeginLine(int /*line*/) {}
};

// Reads the fields of the components of one node.
class TemplateReader : public RecordReader {
  public:
    TemplateReader(SceneObject& node, AssetSource& assets) : node_(node), assets_(assets) {}

    // Finds "@Panel/Title" below this node, or else below its nearest ancestor that has such a
    // node. "@" is this node itself. If there is none, returns null and sets the error.
    SceneObject* FindNode(const Json& json);
    // Returns null if there is no such asset. This is no error: the field then gets an empty asset
    // with this name.
    AssetRef<Asset> FindAsset(const std::string& path, const std::type_info& type) {
        return assets_.Find(path, type);
    }

  private:
    SceneObject& node_;
    AssetSource& assets_;
};

// Copies the fields of a tree to another tree of the same shape.
class TemplateCopy {
  public:
    void Add(const SceneObject& from, SceneObject& to) { pairs_.emplace_back(&from, &to); }

    template <class T>
    void Copy(const T& from, T& to) {
        to = from;
        if constexpr (RefersToNodes<T>()) Redirect(to);
    }

  private:
    template <class T>
    struct IsRef : std::false_type {};
    template <class T>
    struct IsRef<Ref<T>> : std::true_type {};

    template <class T>
    using Fields = boost::describe::describe_members<T, boost::describe::mod_public |
                                                            boost::describe::mod_inherited>;
    template <class Field>
    using FieldType = std::remove_cvref_t<decltype(Field::pointer)>;

    template <class T>
    static constexpr bool RefersToNodes() {
        if constexpr (IsRef<T>::value) {
            return true;
        } else if constexpr (requires { typename T::value_type; }) {
            if constexpr (std::is_same_v<typename T::value_type, T>)
                return false;
            else
                return RefersToNodes<typename T::value_type>();
        } else if constexpr (boost::describe::has_describe_members<T>::value &&
                             !std::is_union_v<T>) {
            bool refers = false;
            boost::mp11::mp_for_each<Fields<T>>([&]<class Field>(Field) {
                refers |= RefersToNodes<
                    std::remove_cvref_t<decltype(std::declval<T&>().*Field::pointer)>>();
            });
            return refers;
        } else {
            return false;
        }
    }

    template <class T>
    void Redirect(T& value) {
        if constexpr (std::is_same_v<T, Ref<SceneObject>>) {
            value = Find(value.Get());
        } else if constexpr (IsRef<T>::value) {
            if (value) value = Find(*value);
        } else if constexpr (requires { typename T::value_type; }) {
            for (auto& element : value) Redirect(element);
        } else if constexpr (boost::describe::has_describe_members<T>::value) {
            boost::mp11::mp_for_each<Fields<T>>(
                [&](auto field) { Redirect(value.*field.pointer); });
        }
    }

    // Returns the copy of a node, or the node itself if it is outside of the tree.
    SceneObject* Find(SceneObject* from);
    template <class T>
    T* Find(T& component) {
        SceneObject& from = component.Object();
        SceneObject* to = Find(&from);
        if (to == &from) return &component;
        for (std::size_t i = 0; i < from.Components().size(); ++i)
            if (from.Components()[i].get() == &component)
                return static_cast<T*>(to->Components()[i].get());
        return nullptr;
    }

    std::vector<std::pair<const SceneObject*, SceneObject*>> pairs_;
    // The copy of each node, by the original. Filled when first needed.
    std::unordered_map<const SceneObject*, SceneObject*> found_;
};

template <class T>
bool ReadJson(RecordReader& reader, const Json& json, Ref<T>& ref) {
    SceneObject* node = static_cast<TemplateReader&>(reader).FindNode(json);
    if (!node) return false;
    if constexpr (std::is_same_v<T, SceneObject>) {
        ref = node;
    } else {
        T* component = node->template Get<T>();
        if (!component)
            return reader.Fail("there is no " + TypeName(typeid(T)) + " on " + node->Name());
        ref = component;
    }
    return true;
}
template <class T>
void WriteJson(Json& json, const Ref<T>& ref);  // not defined: references are never written

template <class T>
requires std::is_base_of_v<Asset, T>
bool ReadJson(RecordReader& reader, const Json& json, AssetRef<T>& asset) {
    std::string path;
    if (!reader.Read(json, path)) return false;
    asset = std::dynamic_pointer_cast<T>(
        static_cast<TemplateReader&>(reader).FindAsset(path, typeid(T)));
    if constexpr (std::is_default_constructible_v<T>) {
        if (!asset && !path.empty()) {
            asset = std::make_shared<T>();
            asset->name = path;
        }
    }
    return true;
}
template <class T>
requires std::is_base_of_v<Asset, T>
void WriteJson(Json& json, const AssetRef<T>& asset);

}  // namespace engine
