/*
 * Shows a page for gender and birthday, and passes the input on. The page and its two callbacks
 * are kept in one engine part, which the static methods and the page's buttons share. The buttons
 * look up the callbacks when they are tapped, so SetActions() also takes effect while the page is
 * open. No button closes the page; that is left to the callbacks.
 */
#include "ui/account/additional_info_view.h"

#include <boost/algorithm/string/trim.hpp>

#include "engine/engine.h"
#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "ui/account/sdk_view.h"

namespace {

class SDKUIAdditionalInfoView;

struct InfoViewState {
    SdkView<SDKUIAdditionalInfoView> view{"TovikSDK/UI/AdditionalInfoView/AdditionalInfoView",
                                          "TovikAdditionalInfoView"};
    AdditionalInfoView::Commit onCommit;
    std::function<void()> onNextTime;
};
InfoViewState& State() {
    return engine::Engine::Part<InfoViewState>();
}

class SDKUIAdditionalInfoView : public engine::BoundComponent {
  public:
    void Show(const std::string& gender, const std::string& date) {
        // Other values, such as an empty string, leave both toggles as they are.
        if (gender == "MALE") Select(*maleToggle);
        if (gender == "FEMALE") Select(*femaleToggle);
        if (!date.empty()) dateText->SetText(date);
    }

    void OnCreated() override {
        for (const auto* toggle : {&maleToggle, &femaleToggle})
            (*toggle)->onChanged.Add(GetLife(), [this, toggle](bool isOn) {
                // Ignores a toggle that is switched off. The player can thus end up with neither
                // selected, which the commit button checks.
                if (isOn) Select(**toggle);
            });
        commitButton->onClick.Add(GetLife(), [this] {
            const std::string date = boost::algorithm::trim_copy(dateText->text);
            // Without a gender, or with a date that is empty or only spaces, the tap has no
            // effect.
            if ((!maleToggle->isOn && !femaleToggle->isOn) || date.empty()) return;
            if (const auto& commit = State().onCommit)
                commit(maleToggle->isOn ? "MALE" : "FEMALE", date);
        });
        nextTimeButton->onClick.Add(GetLife(), [] {
            if (const auto& nextTime = State().onNextTime) nextTime();
        });
    }

  private:
    void Select(engine::Toggle& selected) {
        // Compares addresses, so that one toggle is on afterwards and the other one is off.
        for (const auto* toggle : {&maleToggle, &femaleToggle})
            (*toggle)->isOn = toggle->Get() == &selected;
    }

    NODES(engine::Toggle, maleToggle, femaleToggle);
    NODES(engine::InputField, dateText);
    NODES(engine::Button, commitButton, nextTimeButton);
};
COMPONENT(SDKUIAdditionalInfoView);

}  // namespace

void AdditionalInfoView::SetActions(Commit onCommit, std::function<void()> onNextTime) {
    State().onCommit = std::move(onCommit);
    State().onNextTime = std::move(onNextTime);
}
void AdditionalInfoView::Open(const std::string& gender, const std::string& date) {
    State().view.Open([=](SDKUIAdditionalInfoView& view) { view.Show(gender, date); });
}
void AdditionalInfoView::Close() {
    State().view.Close();
}
