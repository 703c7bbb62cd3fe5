/*
 * Checks how clothes, exercise and match skills follow the server's messages. The tests send a
 * request or none, pass a handmade response or notification to the data classes, and then compare
 * the stored state with the recorded events. TakeLog() also empties the log, so each comparison
 * covers just what has happened since the previous one. A choice of clothes takes effect before
 * the response and is undone if the server refuses.
 */
#include "data/growth/skin_data.h"

#include "config/tables/exercise.h"
#include "config/tables/fashion.h"
#include "core/events/fashion_events.h"
#include "core/events/player_events.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skill_data.h"
#include "data/player_test.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.pb.h"

namespace {

using Configs::FashionPart;

class SkinDataTest : public PlayerTest {
  protected:
    SkinDataTest() {
        // The third column is the part: 1 is hair, 4 is shoes and 5 is a face. Items 3 and 7 also
        // carry attributes, each with a list of ids and a list of values of the same length.
        LoadRows<FashionManager>(
            "3,a,1,1,p,0,0,[6],[10],,a,0\n5,a,1,1,p,0,0,,,,a,0\n7,a,1,1,p,0,0,\"[1,6]\",\"[2,5]\",,"
            "a,0\n"
            "9,a,1,1,p,0,0,,,,a,0\n12,a,1,1,p,0,0,,,,a,0\n30,a,3,1,p,0,0,,,,a,0\n"
            "40,a,4,1,p,0,0,,,,a,0\n50,a,5,1,p,0,0,,,,a,0\n");
        RecordEvent("worn", EventsDef::ON_SKIN_WEAR);
        RecordEvent("selected", EventsDef::ON_SKIN_SELECT);
        RecordEvent("new", EventsDef::ON_SKIN_NEW);
    }
    void Get(std::initializer_list<int> ids) {
        // The notification goes straight to RefreshFashionData(), so no login is needed before it.
        Fashion::NotifyFashions push;
        for (const int id : ids) push.add_fashions()->set_id(id);
        skins.RefreshFashionData(push);
    }

    SkinData& skins = *player.skinData;
};

TEST_F(SkinDataTest, SendsTheWholeOutfitWithMinusOneForEmptyParts) {
    skins.SendPlayerFashion(12);
    lastRequest->SetReqId(6);
    // Signed numbers are sent in zigzag form, where n becomes 2n and -1 becomes 1. So 08 0C is
    // request id 6, and 12 0C announces 12 bytes of outfit: 08 18 is hair 12, and the five values
    // 01 are the empty parts.
    const std::string expected{"\x08\x0C\x12\x0C\x08\x18\x10\x01\x18\x01\x20\x01\x28\x01\x30\x01"};
    EXPECT_EQ(lastRequest->Body().SerializeAsString(), expected);
    // The piece is worn at once, before any response has arrived.
    EXPECT_TRUE(skins.IsWearing(12));

    Fashion::SetFashionRsp response;
    response.mutable_data()->set_hair(12);
    response.mutable_data()->set_shoes(40);
    Receive(response);
    EXPECT_EQ(TakeLog(), "已穿戴 worn:1:12 selected:12 ");
    // The game ignores the shoes in the response.
    EXPECT_EQ(skins.GetEquippedSkinId(FashionPart::Shoes), -1);
    skins.SendPlayerFashion(50);
    Receive(response);
    EXPECT_EQ(TakeLog(), "已穿戴 worn:1:12 ");  // no event "selected", because item 50 is a face
}

TEST_F(SkinDataTest, RestoresThePreviousPieceAfterARefusal) {
    // A previous piece is needed to show that the refusal brings back item 3 and does not just
    // empty the part.
    skins.UpdateEquippedSkin(FashionPart::Hair, 3);
    skins.SendPlayerFashion(12);
    Fashion::SetFashionRsp response;
    response.set_code(Code::MISS_DATA);
    Receive(response);
    EXPECT_EQ(skins.GetEquippedSkinId(FashionPart::Hair), 3);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(SkinDataTest, ClothesReceivedAfterTheLoginAreNewUntilViewed) {
    Player::EnterMainViewRsp snapshot;
    snapshot.add_fashions()->set_id(3);
    skins.OnSnapshot(snapshot);
    Get({3, 7, 50});
    // Item 3 was in the login's snapshot, so just 7 and 50 count as new.
    EXPECT_EQ(TakeLog(), "new new ");
    EXPECT_TRUE(skins.IsPartHasNew(FashionPart::Face));
    EXPECT_TRUE(skins.IsPartHasNew());
    skins.ClickNew(7);
    EXPECT_FALSE(skins.IsPartHasNew());  // without an argument, new faces are ignored
    // The owned pieces 7 and 3 come before 5, 9 and 12, which the player does not own. Item 50 is
    // missing because it is a face.
    EXPECT_EQ(skins.GetShowList(FashionPart::Hair), (std::vector{7, 3, 5, 9, 12}));
    // Owned pieces count even if they are not worn: item 3 gives 10 and item 7 gives 5 of
    // attribute 6.
    EXPECT_EQ(skins.GetSkinTotalProperty(6), 15);
    player.userData->sexType = 0;
    EXPECT_EQ(SkinData::GetSkinIcon(12), "AssetRaw/Texture/ui_textures/ui_skin/skin_12_1.png");
    player.userData->sexType = 1;
    EXPECT_EQ(SkinData::GetSkinIcon(12), "AssetRaw/Texture/ui_textures/ui_skin/skin_12_2.png");
}

TEST_F(SkinDataTest, ExerciseNeedsGoldAndAccountLevel) {
    LoadRows<ExerciseManager>("5,100,1,1,1\n6,200,1,1,1\n");
    ExerciseData& exercise = *player.exericeData;
    EXPECT_FALSE(exercise.GetRedPoint());
    // At level 5 the next step costs 100 gold and needs an account level above 5. So 99 gold is
    // too little, 100 is enough with account level 6, and account level 5 hides the dot again.
    exercise.data = {.lv = 5};
    player.userData->accountLevel = 6;
    SetItemCount(10001, 99);
    EXPECT_FALSE(exercise.GetRedPoint());
    SetItemCount(10001, 100);
    EXPECT_TRUE(exercise.GetRedPoint());
    player.userData->accountLevel = 5;
    EXPECT_FALSE(exercise.GetRedPoint());

    RecordEvent("dots", EventsDef::ON_EXERCISE_RED_POINT);
    const auto done = [this] { log += "done "; };
    exercise.UpgradeLv(done);
    // A response without data carries no new level, so neither the callback nor the event may
    // follow.
    Receive(Exercise::UpgradeLevelRsp());
    EXPECT_EQ(TakeLog(), "");
    exercise.UpgradeLv(done);
    Exercise::UpgradeLevelRsp response;
    response.mutable_data()->set_lv(6);
    Receive(response);
    EXPECT_EQ(TakeLog(), "done dots ");
    player.userData->accountLevel = 9;
    SetItemCount(10001, 1000);
    EXPECT_FALSE(exercise.GetRedPoint());  // no red dot, because there is no higher level
}

TEST_F(SkinDataTest, SkillsComeFromTheLastNotification) {
    player.skillData->OnLogin();
    Player::NotifySkills push;
    push.add_skills(4);
    push.add_skills(2);
    Receive(push);
    EXPECT_EQ(player.skillData->skills, (std::vector{4, 2}));
    // An empty notification clears the list, because each notification replaces the skills instead
    // of adding to them.
    Receive(Player::NotifySkills());
    EXPECT_TRUE(player.skillData->skills.empty());
}

}  // namespace
