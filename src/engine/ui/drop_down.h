// One of several choices, which unfold under it.
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace engine {

class DropDown : public Widget, public PointerClickHandler {
  public:
    std::vector<std::string> options;
    int value = 0;
    Ref<Text> label;   // shows the chosen one; the list takes over its letters
    int mostRows = 6;  // more can be scrolled to
    Listeners<int> onChanged{*this};
    std::vector<BoundCall> calls;

    // As a finger does it: tells the listeners if that changes it.
    void SetValue(int choice);
    void AddOption(std::string option) { options.push_back(std::move(option)); }

    void Open();
    void Close();
    bool IsOpen() const { return list_.Get() != nullptr; }

    void Show() override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(DropDown, (Widget), (options, value, label, mostRows, calls, SetValue), (),
                         ())

  private:
    void AddRow(SceneObject& content, int index);

    Ref<SceneObject> list_;
};

}  // namespace engine
