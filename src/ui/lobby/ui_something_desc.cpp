// Shows a long text, such as rules or drop rates. Call Show() once the panel is open.
#include <boost/algorithm/string/replace.hpp>

#include "core/texts/language_client_manager.h"
#include "engine/ui/text.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"

namespace {

struct UISomethingDescProperties : UIViewProperties {
    NODES(engine::Button, maskCloseBtn, closeBtn);
    NODES(engine::Text, title, desc);
    NODES(engine::Rectangle, scrolled);
};

class UISomethingDescPanel : public LobbyWindow<UISomethingDesc, UISomethingDescProperties> {
  public:
    // Shows the text with this key, or strKey itself if there is no such key.
    void Show(const std::string& title, const std::string& strKey) {
        Nodes().title->text = title;
        Nodes().desc->text = boost::replace_all_copy(
            LanguageClientManager::GetInstance().GetText(strKey), "\\n", "\n");
        Nodes().scrolled->anchoredPosition.y = 0;  // scroll to the top
    }

  private:
    void Bind() override { CloseOnClick(Nodes().maskCloseBtn, Nodes().closeBtn); }
};
PANEL(UISomethingDescPanel, Show);

}  // namespace
