// Fixture for a complete match that is played automatically. FakeHud records what the match shows
// to the player, Match records swipes and sounds.
#pragma once

#include <gmock/gmock.h>

#include "config/tables/enums.h"
#include "drive/watched_match.h"
#include "match/battle_manager.h"
#include "match/player_facts.h"
#include "match/tuning/match_tuning.h"
#include "match_view/match_hud.h"
#include "support/engine_test.h"

// One object stands in for four interfaces. It registers itself for three of them;
// WatchedMatchTest registers it as the MatchHud. The registrations are global, so one FakeHud at a
// time can be in use.
class FakeHud : public MatchHud, public MatchBanners, public KillBanner, public PlayerFacts {
  public:
    FakeHud() {
        MatchBanners::Use(this);
        KillBanner::Use(this);
        PlayerFacts::Use(this);
    }
    // Takes the global pointers back, so that nothing calls a destroyed object afterwards.
    ~FakeHud() override {
        MatchBanners::Use(nullptr);
        KillBanner::Use(nullptr);
        PlayerFacts::Use(nullptr);
    }

    bool MustMatchWait() const override { return mustWait; }
    void GameStart() override { callLog += "start "; }
    void ShowKill(float, float) override { ++killBanners; }
    // Reports one chosen function as closed and the others as open.
    bool IsOpenFunction(Configs::FunctionMark mark) const override {
        return mark != lockedFunction;
    }
    int BattleLevel() const override { return battleLevel; }

    void SetPlayerInfo(bool isHome, const ActorInfo&) override {
        callLog += isHome ? "home " : "away ";
    }
    void ShowServeTips() override { ++serveTips; }
    void HideServeTips() override { ++serves; }
    void BoardCastScore(int home, int away) override { scores.push_back({home, away}); }
    // Of each kind of tip just the latest is kept, while scores keeps the whole course.
    void AddActorHitTip(ShotType type, std::int64_t, float) override { shotTip = type; }
    void AddActorTip(ShowImgType type, std::int64_t, float) override { actorTip = type; }
    void AddBadmintonTip(ShowImgType type, float) override { landingTip = type; }
    void SyncStrength(float rate, ShotType, bool, bool) override { strength = rate; }

    std::string callLog;
    std::vector<std::pair<int, int>> scores;
    int serveTips = 0, serves = 0, killBanners = 0;
    // -1 means that no strength has been shown yet.
    float strength = -1;
    ShotType shotTip = ShotType::None;
    std::optional<ShowImgType> actorTip, landingTip;
    Configs::FunctionMark lockedFunction{};
    int battleLevel = 0;
    bool mustWait = false;  // true: shows something for which the match has to wait
};

class Match : public WatchedMatch {
  public:
    void OnHitOpAdd(const HitOp& op) override {
        // Records the stroke first and then passes it on, so the match goes on as usual.
        swipes.push_back(op);
        WatchedMatch::OnHitOpAdd(op);
    }
    // Counts the sound by its key; the base class is not called.
    void PlaySfx(std::string_view key) override { ++sounds[std::string(key)]; }

    std::vector<HitOp> swipes;
    std::map<std::string, int> sounds;
};

class WatchedMatchTest : public EngineTest {
  protected:
    WatchedMatchTest() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
        MatchHud::Use(&hud);
    }
    ~WatchedMatchTest() override { MatchHud::Use(nullptr); }

    // Declared before the match, so the hud outlives it: members are destroyed in reverse order.
    FakeHud hud;
    Match match;
};
