// Binds the nodes that a component uses to fields of the same names:
//
//   class ScoreRow : public BoundComponent {
//       NODES(Text, place, name, score);   // nodes "place", "name" and "score", each with a Text
//       NODES(SceneObject, medal);
//       NODE_LIST(Image, stars);           // the Images of the children of the node "stars"
//   };
//
// The nodes can be anywhere below the component's object, but not below another object that has a
// BoundComponent. A template with missing nodes cannot be read.
#pragma once

#include <boost/preprocessor/seq/for_each.hpp>
#include <boost/preprocessor/stringize.hpp>
#include <boost/preprocessor/variadic/to_seq.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

#define NODES_FIELD(r, Type, name) ::engine::Node<Type> name{*this, BOOST_PP_STRINGIZE(name)};
#define NODES(Type, ...)                                                            \
    BOOST_PP_SEQ_FOR_EACH(NODES_FIELD, Type, BOOST_PP_VARIADIC_TO_SEQ(__VA_ARGS__)) \
    static_assert(true)
#define NODE_LIST(Type, name)       \
    ::engine::NodeList<Type> name { \
        *this, #name                \
    }

namespace engine {

class BoundComponent;

class NodeField {
  public:
    NodeField(const NodeField&) = delete;

  protected:
    NodeField(BoundComponent& owner, const char* name);
    ~NodeField() = default;
    void BindAll() const;

  private:
    friend class BoundComponent;
    // Returns false if the node lacks the component or the children that the field needs.
    virtual bool Bind(SceneObject& node) = 0;
    virtual std::string RequiredPart() const = 0;
    virtual SceneObject* Target() const = 0;

    BoundComponent& owner_;
    const char* name_;
};

class BoundComponent : public Component {
  public:
    // Binds the nodes. Returns an error that lists missing and duplicate nodes, or an empty string.
    std::string BindNodes();
    // Returns the node of the field with this name, or null.
    SceneObject* FindNode(std::string_view field);

  private:
    friend class NodeField;
    void BindBelow(SceneObject& object, std::string& errors);

    std::vector<NodeField*> nodes_;
    std::vector<bool> found_;
    bool isBound_ = false;
};

template <class T>
T* NodePart(SceneObject& node) {
    if constexpr (std::is_same_v<T, SceneObject>)
        return &node;
    else
        return node.Get<T>();
}

// A field for one node, which is used like a pointer. It is null after the node was destroyed.
template <class T>
class Node final : public NodeField {
  public:
    Node(BoundComponent& owner, const char* name) : NodeField(owner, name) {}

    T* Get() const {
        BindAll();
        return part_.Get();
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator Ref<T>() const { return Get(); }

  private:
    bool Bind(SceneObject& node) override { return (part_ = NodePart<T>(node)) != nullptr; }
    std::string RequiredPart() const override { return TypeName(typeid(T)); }
    SceneObject* Target() const override {
        if constexpr (std::is_same_v<T, SceneObject>)
            return Get();
        else
            return Get() ? &Get()->Object() : nullptr;
    }

    Ref<T> part_;
};

template <class T>
class NodeList final : public NodeField {
  public:
    NodeList(BoundComponent& owner, const char* name) : NodeField(owner, name) {}

    const std::vector<Ref<T>>& Parts() const {
        BindAll();
        return parts_;
    }
    auto begin() const { return Parts().begin(); }
    auto end() const { return Parts().end(); }
    int Count() const { return static_cast<int>(Parts().size()); }
    T& operator[](int index) const { return *Parts().at(index); }

  private:
    bool Bind(SceneObject& node) override {
        parent_ = &node;
        for (auto& child : node.Children())
            if (T* part = NodePart<T>(*child)) parts_.push_back(part);
        return !parts_.empty();
    }
    std::string RequiredPart() const override { return "child with a " + TypeName(typeid(T)); }
    SceneObject* Target() const override {
        BindAll();
        return parent_.Get();
    }

    Ref<SceneObject> parent_;
    std::vector<Ref<T>> parts_;
};

}  // namespace engine
