// A field that opens a list of options to choose from.
#pragma once

#include "engine/ui/bound_call.h"
#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace engine {

class DropDown : public Widget, public PointerClickHandler {
  public:
    std::vector<std::string> options;
    int value = 0;    // index of the selected option
    Ref<Text> label;  // shows the selected option; the list uses the same font
    int maxRows = 6;  // options that are visible at once; the list scrolls to the others
    Listeners<int> onChanged{*this};
    std::vector<BoundCall> calls;

    // Selects an option by its index and calls the listeners if it has changed.
    void SetValue(int choice);
    void AddOption(std::string option) { options.push_back(std::move(option)); }

    void Open();
    void Close();
    bool IsOpen() const { return list_.Get() != nullptr; }

    void Show() override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(DropDown, (Widget), (options, value, label, maxRows, calls, SetValue), (),
                         ())

  private:
    void AddRow(SceneObject& content, int index);

    Ref<SceneObject> list_;
};

}  // namespace engine
