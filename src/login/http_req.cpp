/*
 * Packs the player's message with details of the player and the client into a JSON record, posts
 * it to the game service, and shows whether it arrived.
 */
#include "login/http_req.h"

#include <boost/describe/class.hpp>

#include "core/app.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/files/records.h"
#include "engine/tasks/log.h"
#include "login/game_service.h"
#include "login/login_helper.h"
#include "ui/panels/messages.h"

namespace {

struct FeedbackData {
    std::string msg, nick;
    std::int64_t pid = 0;
    std::int32_t sid = 0;
    std::string token, version, channel;
};
BOOST_DESCRIBE_STRUCT(FeedbackData, (), (msg, nick, pid, sid, token, version, channel))

}  // namespace

void HttpReq::SendFeedback(const std::string& feedbackMsg) {
    const App& app = *App::Instance;
    const UserDatas& user = *Datas().userData;
    // The values are matched to the fields by position, so their order must follow the declaration
    // of FeedbackData.
    const FeedbackData feedback{feedbackMsg,
                                user.nickName,
                                user.pid,
                                app.sid,
                                app.token,
                                app.versionStr,
                                LoginHelper::GetAppSetting().channel};
    // Kept in a member because OnFeedbackResp() logs it after this function has returned.
    url_ = app.ppsUrl + "/quendar/feedback";
    // The callback uses this object, so the request is bound to its life.
    engine::SendHttp(game_service::JsonPost(url_, engine::WriteRecord(feedback)), GetLife(),
                     [this](const engine::HttpResponse& response) { OnFeedbackResp(response); });
}

void HttpReq::OnFeedbackResp(const engine::HttpResponse& response) const {
    if (response) return UITips::Show("反馈成功");
    UITips::Show("反馈失败，请稍后再试");
    engine::Log::Warning("Service", "主服务器url：{}  主服务器反馈失败{}", url_, response.error);
}
