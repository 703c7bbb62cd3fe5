// The page on which a player says his real name and the number of his identity card. Neither stands
// in a log or a report.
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
