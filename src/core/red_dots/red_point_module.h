// The state of the red dots that mark buttons and tabs with something new. The states form a tree,
// like the pages of the lobby. Other code turns only the leaves on or off. Any other node is on
// while a leaf below it is on. Some tabs, for example, have a red dot while a button on their page
// has one. Panels and data modules usually use the events in red_dot_events.h.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

class EventDispatcher;
class RedPointNode;

enum class RedPointShowType : int { Common, New };

// A red dot on a panel. Turn it on or off with Show(), or connect it with the tree of red dots by
// ShowStateOf().
class RedPointShowItem : public engine::Component {
  public:
    RedPointShowType showType = RedPointShowType::Common;
    engine::Ref<engine::SceneObject> imageAssetDB;

    void Show(bool status);
    // Shows the state of a node in the tree of red dots, and follows its changes. The paths of the
    // nodes are in RedPointConst.
    void ShowStateOf(const std::string& path);

    BOOST_DESCRIBE_CLASS(RedPointShowItem, (engine::Component), (showType, imageAssetDB), (), ())
};

// The paths of the nodes in the tree of red dots.
namespace RedPointConst {
inline const std::string main = "Main", equip = "Main|Equip", consumable = "Main|Consumable",
                         shop = "Main|Shop", coach = "Main|Coach", coachMsg = "Main|Coach|Msg",
                         coachRecruit = "Main|Coach|Recruit", coachBook = "Main|Coach|Book",
                         task = "Main|Task", taskMain = "Main|Task|Main", taskDay = "Main|Task|Day",
                         taskWeek = "Main|Task|Week", mail = "Main|Mail",
                         mainView = "Main|MainView", playerInfo = "Main|MainView|PlayerInfo",
                         playerInfoAvatar = "Main|MainView|PlayerInfo|Avatar",
                         playerInfoTitle = "Main|MainView|PlayerInfo|Title",
                         signIn = "Main|MainView|SignIn", tutorial = "Main|MainTutorial",
                         tutoriallevel = "Main|tutoriallevel",
                         presidentChallenge = "Main|PresidentChallenge";
}  // namespace RedPointConst

class RedPointModule : public engine::Owner {
  public:
    using OnPointNumChange = std::function<void(RedPointNode&)>;

    // Creates the tree of red dots, which are all off, and registers for the events in
    // red_dot_events.h.
    void OnInit(EventDispatcher& dispatcher);

    // Sets a node to a state that the server has sent: 1 is on, 2 is off. Ignores other values.
    static void redPointSetInvoke(const std::string& key, int redType);

    // Connects a red dot on a panel with the state at this path. Several dots can show the same
    // state.
    void Watch(const std::string& path, RedPointShowItem& item);

  private:
    void SetRedPointNodeCallBack(std::string path, RedPointShowItem* item,
                                 OnPointNumChange callBack);
    void SetInvoke(std::string path, bool status);
    void GetInvoke(std::string path);
    RedPointNode* Resolve(std::string_view path);

    std::shared_ptr<RedPointNode> root_;
};

class RedPointNode {
  public:
    std::string nodeName;
    bool status = false;
    RedPointNode* parent = nullptr;
    engine::Ref<RedPointShowItem> showItem;
    std::vector<engine::Ref<RedPointShowItem>> watchers;
    RedPointModule::OnPointNumChange statusChangeFunc;
    std::map<std::string, RedPointNode, std::less<>> children;

    void SetRedPointStatus(bool on);
    void NotifyPointStatus();

  private:
    void RefreshStatus();
};
