/*
 * Checks small value types that ask for leave or tell of changes, and a component that destroys
 * its object after a time. An activity asks its tryers, an attempt has one owner, and a changed
 * value tells its listeners. Player notes each call, and Said hands the notes over and empties
 * them, so a check sees only what came after the last one.
 */
#include "core/player/HubValues.h"

#include "core/player/ObjectDestructor.h"
#include "engine/Application.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"

#include <gmock/gmock.h>

using namespace Sundrift;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class Player : public Object
{
public:
    bool Agree() { return Answer("yes", true); }
    bool Refuse() { return Answer("no", false); }
    void Hear() { said.push_back("heard"); }
    std::vector<std::string> Said() { return std::exchange(said, {}); }

private:
    bool Answer(const char* word, bool answer)
    {
        said.push_back(word);
        return answer;
    }
    std::vector<std::string> said;
};
} // namespace

TEST(HubValues, AnActivityStartsAndStopsWhenAllAgree)
{
    LogCapture log;
    Player player;
    Activity jump;
    jump.OnStart.Add(&player, &Player::Hear);
    jump.OnStop.Add(&player, &Player::Hear);

    EXPECT_FALSE(jump.TryStart());
    EXPECT_TRUE(log.Contains("[Activity] - You tried to start an activity which has no tryer"));
    // Asks nobody, so it works without a tryer.
    jump.ForceStart();
    jump.ForceStart();
    EXPECT_FALSE(jump.TryStop()); // no listener could refuse or allow it
    EXPECT_TRUE(jump.Active());
    jump.AddStopTryer(&player, &Player::Agree);
    EXPECT_TRUE(jump.TryStop());
    jump.ForceStop();
    // The second ForceStart and the ForceStop after the successful TryStop tell nobody. What
    // remains is the start, the answer and the stop.
    EXPECT_THAT(player.Said(), ElementsAre("heard", "yes", "heard"));

    jump.AddStartTryer(&player, &Player::Agree);
    EXPECT_TRUE(jump.TryStart());
    // Refused because the activity is already running, though its tryer agrees.
    EXPECT_FALSE(jump.TryStart());
    jump.ForceStop();
    jump.AddStartTryer(&player, &Player::Refuse);
    jump.AddStartTryer(&player, &Player::Agree);
    // Drops the notes of the starts and stops above, which would spoil the next comparison.
    player.Said();
    EXPECT_FALSE(jump.TryStart());
    // Asking ends at the first refusal: the third tryer would add another "yes", but isn't
    // reached.
    EXPECT_THAT(player.Said(), ElementsAre("yes", "no"));
    EXPECT_FALSE(jump.Active());
}

TEST(HubValues, AnAttemptHasOneOwnerWhoMayRefuse)
{
    Player player;
    Attempt<> attack;
    attack.AddListener(&player, &Player::Hear);
    // An attempt without an owner succeeds.
    EXPECT_TRUE(attack.Try());
    attack.SetTryer(&player, &Player::Agree);
    attack.SetTryer(&player, &Player::Refuse);
    EXPECT_FALSE(attack.Try());
    // The second owner has replaced the first, so there is no "yes", and listeners don't hear of
    // the refused attempt.
    EXPECT_THAT(player.Said(), ElementsAre("heard", "no"));
}

TEST(HubValues, AChangedValueTellsWhenItDiffers)
{
    Player player;
    ChangedValue<float> speed;
    speed.OnChange.Add(&player, &Player::Hear);
    speed.Set(5);
    speed.Set(5);
    EXPECT_EQ(player.Said().size(), 1u);
    // The second Set tells nobody, yet it still makes the 5 the last value as well.
    EXPECT_EQ(speed.LastValue(), 5);
    // Tells of the value even though it is the same, while SetSilence below changes it and tells
    // nobody.
    speed.SetForce(5);
    EXPECT_EQ(player.Said().size(), 1u);
    speed.SetSilence(6);
    EXPECT_THAT(player.Said(), IsEmpty());

    ChangedValue<Ref<Player>> target;
    target.OnChange.Add(&player, &Player::Hear);
    target.Set({}); // listeners always hear of a miss
    target.Set(player);
    target.Set(player);
    // The empty reference and the first player are told, the repeated player isn't: 2 and not 3.
    EXPECT_EQ(player.Said().size(), 2u);
}

TEST(ObjectDestructor, MaySpareTheChildren)
{
    Application application{{.isStepped = true}};
    auto made = GameObject::MakeDetached("smoke");
    std::string error;
    // The settings are read while the object is still detached, so they are in place before it
    // enters the scene.
    Json::Read(R"({"m_TimeOut": 2, "m_DetachChildren": true})", made->AddComponent<ObjectDestructor>(), error);
    const Ref<GameObject> smoke = application.Scenes().Add(std::move(made));
    const Ref<GameObject> child = application.Scenes().Add(GameObject::MakeDetached("spark"), smoke->GetTransform());
    // 1.9 s and then 0.2 s more enclose the time-out of 2 s.
    application.Run(1.9);
    EXPECT_TRUE(smoke);
    application.Run(0.2);
    EXPECT_FALSE(smoke);
    EXPECT_TRUE(child);
}
