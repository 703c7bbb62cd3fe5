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

struct State {
    SdkView<SDKUIAdditionalInfoView> view{"TovikSDK/UI/AdditionalInfoView/AdditionalInfoView",
                                          "TovikAdditionalInfoView"};
    AdditionalInfoView::Commit onCommit;
    std::function<void()> onNextTime;
};
State& Now() {
    return engine::Engine::Part<State>();
}

class SDKUIAdditionalInfoView : public engine::BoundComponent {
  public:
    void Show(const std::string& gender, const std::string& date) {
        if (gender == "MALE") Choose(*maleToggle);
        if (gender == "FEMALE") Choose(*femaleToggle);
        if (!date.empty()) dateText->SetText(date);
    }

    void OnCreated() override {
        for (const auto* toggle : {&maleToggle, &femaleToggle})
            (*toggle)->onChanged.Add(GetLife(), [this, toggle](bool isOn) {
                if (isOn) Choose(**toggle);
            });
        commitButton->onClick.Add(GetLife(), [this] {
            const std::string date = boost::algorithm::trim_copy(dateText->text);
            if ((!maleToggle->isOn && !femaleToggle->isOn) || date.empty()) return;
            if (const auto& commit = Now().onCommit)
                commit(maleToggle->isOn ? "MALE" : "FEMALE", date);
        });
        nextTimeButton->onClick.Add(GetLife(), [] {
            if (const auto& nextTime = Now().onNextTime) nextTime();
        });
    }

  private:
    void Choose(engine::Toggle& chosen) {
        for (const auto* toggle : {&maleToggle, &femaleToggle})
            (*toggle)->isOn = toggle->Get() == &chosen;
    }

    NODES(engine::Toggle, maleToggle, femaleToggle);
    NODES(engine::InputField, dateText);
    NODES(engine::Button, commitButton, nextTimeButton);
};
COMPONENT(SDKUIAdditionalInfoView);

}  // namespace

void AdditionalInfoView::SetActions(Commit onCommit, std::function<void()> onNextTime) {
    Now().onCommit = std::move(onCommit);
    Now().onNextTime = std::move(onNextTime);
}
void AdditionalInfoView::Open(const std::string& gender, const std::string& date) {
    Now().view.Open([=](SDKUIAdditionalInfoView& view) { view.Show(gender, date); });
}
void AdditionalInfoView::Close() {
    Now().view.Close();
}
