// The page on which the player enters their real name and identity card number. Neither is written
// to logs or reports.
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
