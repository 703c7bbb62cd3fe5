// The small red dots that call for attention. They hang in a tree: only leaves are set, and a node
// shows a dot while anything below it does, so that the tab lights up when something on its page
// does. Panels and data modules reach it through the events ON_REDPOINT_REG, _SET and _GET alone.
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

// The dot of a panel; also used for dots that are not in the tree.
class RedPointShowItem : public engine::Component {
  public:
    RedPointShowType showType = RedPointShowType::Common;
    engine::Ref<engine::SceneObject> imageAssetDB;

    void Show(bool status);
    // From now on it is a dot of that path.
    void ShowStateOf(const std::string& path);

    BOOST_DESCRIBE_CLASS(RedPointShowItem, (engine::Component), (showType, imageAssetDB), (), ())
};

// The paths of the dots.
namespace RedPointConst {
inline const std::string main = "Main", equip = "Main|Equip", consumable = "Main|Consumable",
                         shop = "Main|Shop", coach = "Main|Coach", coachMsg = "Main|Coach|Msg",
                         coachRecruit = "Main|Coach|Recruit", coachBook = "Main|Coach|Book",
                         task = "Main|Task", taskDay = "Main|Task|Day", taskWeek = "Main|Task|Week",
                         mail = "Main|Mail", mainView = "Main|MainView",
                         playerInfo = "Main|MainView|PlayerInfo",
                         playerInfoAvatar = "Main|MainView|PlayerInfo|Avatar",
                         playerInfoTitle = "Main|MainView|PlayerInfo|Title",
                         signIn = "Main|MainView|SignIn", tutorial = "Main|MainTutorial",
                         tutoriallevel = "Main|tutoriallevel",
                         presidentChallenge = "Main|PresidentChallenge";
}  // namespace RedPointConst

class RedPointModule : public engine::Owner {
  public:
    using OnPointNumChange = std::function<void(RedPointNode&)>;

    // Builds the tree, all dots off, and listens from then on.
    void OnInit(EventDispatcher& dispatcher);

    // A red dot of the server: 1 on, 2 off, anything else leaves it as it is.
    static void redPointSetInvoke(const std::string& key, int redType);

    // For dots that several panels show. Gone ones are forgotten.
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
