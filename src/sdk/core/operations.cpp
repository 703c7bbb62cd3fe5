#include "sdk/core/operations.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "sdk/core/logger.h"
#include "sdk/core/requests.h"

namespace sdk {

struct AnnouncementReply {
    std::int64_t pop_up_begin_unix = 0;
    std::int64_t pop_up_end_unix = 0;
    std::optional<engine::Json> list;
};
BOOST_DESCRIBE_STRUCT(AnnouncementReply, (), (pop_up_begin_unix, pop_up_end_unix, list))

namespace {

Logger& OperationsLog() {
    return Logger::Of("[ TovikOperations ]");
}

IRegisterDataStorage& Storage() {
    if (auto* storage = ModuleRegister::Find<IRegisterDataStorage>()) return *storage;
    throw std::logic_error("[TovikOperations] 核心包缺少存储模块");
}

void OnReply(const AnnouncementReply& reply, const TovikOperations::Action& action) {
    AnnouncementGroup group{{}, reply.pop_up_begin_unix, reply.pop_up_end_unix};
    if (!reply.list) {
        OperationsLog().Info("获取公告成功，当前没有公告数据");
        return action(&group, nullptr);
    }
    engine::RecordReader reader;
    if (!reader.Read(*reply.list, group.Announcements)) {
        OperationsLog().Error("获取公告列表数据解析失败 - {}", reader.Error());
        const ServiceError error{-1, "公告数据内容解析失败"};
        return action(nullptr, &error);
    }
    OperationsLog().Info("获取公告成功 - {} 条数据", group.Announcements.size());
    action(&group, nullptr);
}

}  // namespace

std::string Announcement::KeyID() const {
    return fmt::format("{}-{}", ID, ModifyAtTimeInterval);
}
bool Announcement::IsRead() const {
    return Storage().HasKey(KeyID());
}
void Announcement::SetRead(bool isRead) const {
    isRead ? Storage().Set(KeyID(), true) : Storage().DeleteKey(KeyID());
}

void TovikOperations::FetchData(const engine::Life& owner, Action announcementsAction) {
    auto* network = ModuleRegister::Find<IRegisterNetwork>();
    if (!ModuleRegister::Service().SetupDone() || !network)
        throw std::logic_error("[TovikOperations] 请先调用核心模块初始化方法");
    OperationsLog().Info("获取公告数据信息中...");
    auto request = GetAnnouncementRequest();
    request.RetryFromNetworkError = true;
    network->Send(
        std::move(request),
        ResultCallable<AnnouncementReply>{
            .Owner = owner,
            .OnSuccessCallable =
                [action = announcementsAction](const auto& reply) { OnReply(reply, action); },
            .OnFailureCallable =
                [action = announcementsAction](const ServiceError& error) {
                    OperationsLog().Error("获取公告列表失败 - {} - {}", error.Code, error.Message);
                    const AnnouncementGroup none;
                    action(&none, &error);
                }});
}

bool TovikOperations::DebugLog() {
    return OperationsLog().Enable();
}
void TovikOperations::SetDebugLog(bool enable) {
    OperationsLog().SetEnable(enable);
}

}  // namespace sdk
