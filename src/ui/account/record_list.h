// The list of saved account names on a login page (QDInputRecordScrollView). It opens below the
// input field. The player can choose an account or remove it from the list.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "sdk/account/account_ui.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/double_click_filter.h"

class SDKUIRecordItem : public engine::BoundComponent {
  public:
    engine::Signal<const std::string&> onSelectedAction, onRemoveAction;

    void Setup(const std::string& title) { titleLabel->text = title; }
    void OnCreated() override;

  private:
    NODES(engine::Text, titleLabel);
    NODES(engine::Button, selectButton, removeButton);
};

class QDInputRecordScrollView : public engine::BoundComponent {
  public:
    sdk::ILoginUIHandler* Handler = nullptr;
    engine::Signal<const std::string&> onSelectRecord;
    engine::Signal<> onRemoveAllItem;

    void Show();
    void Hide() { Object().SetActive(false); }

    void OnCreated() override;

  private:
    void Remove(const std::string& account);

    NODES(engine::Button, backdrop);
    NODES(engine::SceneObject, scrollContent, itemTemplate);
    Copies<SDKUIRecordItem> contentList_;
    DoubleClickFilter clicks_;
};
