/*
 * Asks the player to accept the user agreement, and reports the answer through two callbacks.
 * Declining in the first view only leads to the second one, from which the player can go back or
 * refuse for good. The buttons don't close the page; whoever receives the answer does that through
 * AgreementUI::Close().
 */
#include "ui/account/agreement_view.h"

#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"

using engine::SceneObject;

class SDKUIAgreementMainlandView : public engine::BoundComponent {
  public:
    // Both must be set before the player taps a button, since they are called without a check and
    // an empty std::function throws.
    std::function<void()> OnClickAgreeAction, OnClickDisagreeAction;

    void OnCreated() override {
        // Creates an event system if the game has none yet. Without it, the buttons of this page
        // would not work.
        if (!engine::EventSystem::Current())
            SceneObject::Create("EventSystem", &Object()).AddComponent<engine::EventSystem>();
        // The prefab contains the texts for a first agreement and for an updated one. One pair is
        // hidden here, once, when the page is created.
        const bool isUpdate = sdk::AgreementService::Service().IsUpdate();
        for (const auto* node : {&mainTitleLabel, &mainContentLabel}) (*node)->SetActive(!isUpdate);
        for (const auto* node : {&updateTitleLabel, &updateContentLabel})
            (*node)->SetActive(isUpdate);
        agreeButton->onClick.Add(GetLife(), [this] { OnClickAgreeAction(); });
        declineButton->onClick.Add(GetLife(), [this] { ShowSecondView(true); });
        backButton->onClick.Add(GetLife(), [this] { ShowSecondView(false); });
        disagreeButton->onClick.Add(GetLife(), [this] { OnClickDisagreeAction(); });
    }

  private:
    void ShowSecondView(bool isSecond) {
        firstView->SetActive(!isSecond);
        secondView->SetActive(isSecond);
    }

    NODES(SceneObject, firstView, secondView, mainTitleLabel, mainContentLabel, updateTitleLabel,
          updateContentLabel);
    NODES(engine::Button, agreeButton, declineButton, backButton, disagreeButton);
};
COMPONENT(SDKUIAgreementMainlandView);

void AgreementUI::Open(std::function<void()> onAgree, std::function<void()> onDisagree) {
    view_.Open([=](SDKUIAgreementMainlandView& view) {
        view.OnClickAgreeAction = onAgree;
        view.OnClickDisagreeAction = onDisagree;
    });
}
