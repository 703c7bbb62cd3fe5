// Tests the core of the SDK: strings, modules, notifications, translations, storage and help page.
#include <gmock/gmock.h>
#include <regex.h>

#include <random>

#include "engine/engine.h"
#include "engine/files/digest.h"
#include "sdk/core/customer_service.h"
#include "sdk/core/localization.h"
#include "sdk/core/notification_center.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/sdk_test.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/string_utils.h"
#include "sdk/core/tovik_csv.h"

using namespace sdk;
using testing::ElementsAre;

namespace {

// A fixed result for a fixed time, key and body. A server that checks signatures must calculate
// the same value, so any change here would break the requests.
TEST(SdkStringsTest, SignsARequestBody) {
    EXPECT_EQ(TovikRequest::Sign(1700000000, "0123456789abcdef0123456789abcdef", R"({"a":1})"),
              "1f0bfebc11e60f794129f2c4f7bd654d302cfe7802c5c87d7fa1a6c73b9f8dda");
}

TEST(SdkStringsTest, ParsesQuotedCsvCells) {
    using Rows = std::vector<std::vector<std::string>>;
    // Inside quotes, a comma belongs to the cell, two quotes stand for one, and the characters \n
    // become a line break. The comma at the end of the line doesn't start another cell.
    EXPECT_EQ(TovikCSV::LoadText(R"(k1,"a,""b""\n",x,)", ','), (Rows{{"k1", "a,\"b\"\n", "x"}}));
    // An empty cell between others is kept, because the columns after it would shift otherwise.
    // Empty lines are skipped, and both kinds of line ends work.
    EXPECT_EQ(TovikCSV::LoadText("a,,b\r\n\r\nc,\n", ','), (Rows{{"a", "", "b"}, {"c"}}));
}

TEST(SdkStringsTest, ChecksTheLengthOfPhoneNumbers) {
    EXPECT_TRUE(TovikStringUtils::IsMatchPhone("13800000000"));
    // Eleven Chinese characters take 33 bytes in UTF-8. They are accepted, so the check counts
    // characters instead of bytes and doesn't ask for digits.
    EXPECT_TRUE(TovikStringUtils::IsMatchPhone("一二三四五六七八九十一"));
    EXPECT_FALSE(TovikStringUtils::IsMatchPhone("1380000000"));
}

// Uses the regular expression as a reference for the SDK's own check and compares both for 20000
// random strings.
TEST(SdkStringsTest, AcceptsTheSameEmailAddressesAsThePattern) {
    regex_t pattern;
    ASSERT_EQ(regcomp(&pattern,
                      "^[a-z0-9A-Z]+[-|a-z0-9A-Z._]+@([a-z0-9A-Z]+(-[a-z0-9A-Z]+)?.)+[a-z]{2,}$",
                      REG_EXTENDED | REG_NOSUB),
              0);
    // The fixed seed gives the same strings in each run, so a failure can be repeated.
    std::mt19937 random(1);
    int matches = 0;
    for (int i = 0; i < 20000; ++i) {
        // Starts with a valid name, since purely random strings would hardly ever match. The name
        // has two characters because the pattern needs at least that many before the "@".
        std::string text = "ab@";
        for (int length = random() % 10; length > 0; --length) text += "abcdA.-@"[random() % 8];
        // Changes one of the first three characters in every fourth string, so that the name and
        // the "@" are tested, too.
        if (i % 4 == 0) text[random() % 3] = "a-@"[random() % 3];
        const bool expected = regexec(&pattern, text.c_str(), 0, nullptr, 0) == 0;
        matches += expected;
        ASSERT_EQ(TovikStringUtils::IsMatchEmail(text), expected) << text;
    }
    regfree(&pattern);
    // Makes sure that the comparison means something. If nearly all strings were invalid, a check
    // that refuses everything could pass.
    EXPECT_GT(matches, 500);
    // The check must be fast for any string. With backtracking, this one would take years.
    EXPECT_FALSE(TovikStringUtils::IsMatchEmail("ab@" + std::string(2000, 'a') + "!"));
}

class Core : public SdkTest {};

TEST_F(Core, ModulesAreSetUpOnceInTheOrderOfTheirLevels) {
    struct Module : ITovikModule {
        Module(std::string name, int level, std::string& order)
            : name(std::move(name)), level(level), order(order) {}
        std::string Identifier() const override { return name; }
        int Level() const override { return level; }
        void Setup() override { order += name; }
        std::string name;
        int level;
        std::string& order;
    };
    std::string order;
    // The highest level is set up first, which puts "b" in front. "a" and "c" share a level and
    // keep the order in which they were registered. The second module named "a" is ignored, as its
    // identifier is taken.
    Module low("a", 1, order), high("b", 2000, order), same("c", 1, order), taken("a", 9, order);
    for (Module* module : {&low, &high, &same, &taken}) ModuleRegister::Service().Register(*module);
    NotificationCenter::Default().AddObserver(*this, NotificationSdkKeys::Initialize,
                                              [&] { order += "!"; });
    StartSdk({.Environment = ServiceEnvironment::Invitation});
    // The second start must neither set up the modules again nor post the notification again, so
    // `order` stays the same.
    StartSdk();
    EXPECT_EQ(order, "bac!");
}

TEST_F(Core, NotificationsAreConvertedToTheHandlersType) {
    static constexpr NotificationKey<AppPayItem> KEY{"pay"};
    NotificationCenter& center = NotificationCenter::Default();
    std::vector<int> received;
    engine::Owner other;
    // Needs an owner of its own, because the test object observes the same name. Its exception
    // must not keep the other handler from being called.
    center.AddObserver(other, "pay", [] { throw std::runtime_error("mine"); });
    center.AddObserver(*this, KEY,
                       [&](const AppPayItem& item) { received.push_back(item.Category); });
    // An owner can observe a notification only once, so this handler is never called.
    center.AddObserver(*this, "pay", [&] { received.push_back(-1); });
    center.Post(KEY, {7, true});
    center.Post("pay", std::string(R"({"category":8})"));
    center.Post("pay", std::string("nonsense"));
    center.Post("pay");
    // The item arrives as it is with 7, and the JSON text is converted to 8. Text that can't be
    // converted and a missing value both lead to an item with the default category 0, so the
    // handler is still called.
    EXPECT_THAT(received, ElementsAre(7, 8, 0, 0));
    center.RemoveObserverAll(*this);
    center.Post(KEY, {9, true});
    EXPECT_EQ(received.size(), 4u);
}

TEST_F(Core, TranslationsFollowTheLanguage) {
    // The headers have spaces and mixed upper and lower case, and the file is later loaded as
    // "Page.csv". None of this may matter.
    engine::WriteFile(folder + "/package/tsdk/localization/page.csv",
                      " IDENTIFIER ,ZH, zh-hant,En\nok,好,好的,Fine\n");
    StartSdk({.Environment = ServiceEnvironment::Invitation});
    auto& texts = *ModuleRegister::Find<IRegisterLocalization>();
    texts.LoadStringsFromResources("Page.csv");
    texts.SetLanguage(engine::SystemLanguage::ChineseTraditional);
    EXPECT_EQ(texts.GetLocalizedString("ok"), "好的");
    // The table has no column for Russian, so the English text is used. A text that isn't in the
    // table at all is returned as its own key.
    texts.SetLanguage(engine::SystemLanguage::Russian);
    EXPECT_EQ(texts.GetLocalizedString("ok"), "Fine");
    EXPECT_EQ(texts.GetLocalizedString("cancel"), "cancel");
}

TEST_F(Core, StorageReturnsDefaultsForOtherTypes) {
    auto& storage = *ModuleRegister::Find<IRegisterDataStorage>();
    storage.Set("name", "abc");
    // The storage saves values as JSON, so the native side sees the text with its quotes.
    EXPECT_EQ(NativePlatformKit::Service().StorageGet("name", ""), "\"abc\"");
    EXPECT_EQ(storage.Get<std::string>("name", "x"), "abc");
    EXPECT_EQ(storage.Get<int>("name", 5), 5);
    storage.Set("none", std::optional<int>());
    // An empty optional is a saved value of its own. Reading it as an optional returns it instead
    // of the default, but an int can't be empty, so there the default is used.
    EXPECT_EQ(storage.Get("none", std::optional(5)), std::nullopt);
    EXPECT_EQ(storage.Get("none", 5), 5);
}

// Takes the place of the native class that opens the help page, and remembers the address.
struct Browser {
    // Static, because the test has no access to the object that the SDK creates.
    static inline std::string url;
    void OpenCustomerService(const std::string& address) {
        // Only the first call succeeds, which gives the test a native failure for the calls after
        // it.
        if (!url.empty()) throw engine::NativeError("no second page");
        url = address;
    }
    // Describes the method to Boost, so that it can be found by its name.
    BOOST_DESCRIBE_CLASS(Browser, (), (OpenCustomerService), (), ())
};

TEST_F(Core, HelpPageUrlContainsThePlayer) {
    const engine::NativeClass<Browser> browser(NativeNames::CustomerService);
    // A static value survives the test, and a leftover address would make the first call fail.
    Browser::url.clear();
    // Before the SDK has started, this is a mistake in the game's code, so it throws instead of
    // calling the failure callback.
    EXPECT_THROW(TovikCustomerService::OpenUI({}), std::logic_error);
    StartSdk({.AppID = "1001", .Environment = ServiceEnvironment::Invitation});
    ServiceHosts::UseServer("https://help");
    int failures = 0;
    const ResultCallable<> callable{.OnFailureCallable = [&](const auto&) { ++failures; }};
    TovikCustomerService::OpenUI({.CustomerId = "10001"}, callable);
    // The parameters are a JSON text in Base64. Doubled braces are how fmt writes a single brace,
    // so only the {} of the device is filled in.
    EXPECT_EQ(Browser::url,
              "https://help/pages/index/index?params=" +
                  engine::ToBase64(fmt::format(
                      R"({{"token":"","appId":"1001","deviceId":"{}","gameUid":"10001",)"
                      R"("appName":"Plumora","gameUserName":"","channel":""}})",
                      engine::SystemInfo::DeviceUniqueIdentifier())));
    EXPECT_EQ(failures, 0);
    // After a failed call, the next call must not be ignored. It fails, too.
    TovikCustomerService::OpenUI({}, callable);
    TovikCustomerService::OpenUI({}, callable);
    EXPECT_EQ(failures, 2);
}

}  // namespace
