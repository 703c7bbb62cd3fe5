// The page on which players enter their real name and their identity card number, so that their age
// can be checked. Never log or report the name or the number.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "ui/account/forms.h"

class SDKUIComplianceView : public engine::BoundComponent {
  public:
    sdk::IRealnameAuthentication* RealnameAuthImpl = nullptr;

    void OnCreated() override;

  private:
    void OnCommitAction();
    void OnSwitchAction();
    void SetLocked(bool isLocked);

    NODES(engine::InputField, nameInputField, idInputField);
    NODES(CommitButton, commitButton);
    NODES(engine::Text, buttonText);
    NODES(engine::Button, switchButton);
};
