/*
 * Checks the background sounds of a place by running the stepped game and reading what plays as
 * short text, such as "Day 10 ". The fixture puts a trigger zone around the player, and the tests
 * change the time of day, move the player or an arrow, or destroy the zone. They then compare the
 * text after a part of the one-second fade. The last test needs no sound and only asks a model
 * which time of day an hour belongs to.
 */
#include "control/ControlTest.h"
#include "core/ids/AudioID.h"
#include "core/ids/ControllerID.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "ui/audio/EnvironmentAudioModel.h"
#include "ui/audio/EnvironmentOnceAudioThread.h"
#include "world/environment/EnvironmentTime.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// A zone of ten metres around the player, whose sounds fade within a second.
class Ambience : public ControlTest
{
protected:
    Ambience()
    {
        // The box reaches five metres from its centre on each axis, so x = 2 lies inside and x =
        // 50 far outside.
        zone = AddObjects(R"([{
            "name": "Zone", "layer": "Ignore Raycast",
            "BoxCollider": {"isTrigger": true, "size": [10, 10, 10]}, "ColliderTriggerModel": {},
            "EnvironmentAudioController": {
                "_colliderTriggerModel": ".", "daySound": "EnvironmentDay", "nightSound": "EnvironmentNight",
                "_playerLayer": ["Ignore Raycast"]
            },
            "EnvironmentOnceAudioThread": {"_durationFade": 1}
        }])")
                   .at(0);
        // With this controller off, day and night change when a test calls SetDay.
        Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::EnvironmentTimeController);
        time->SetDay(true);
    }
    // The sounds that play, with their volume in tenths of the usual one.
    static std::string Sounds()
    {
        // "Environment" has 11 letters, so the name is cut after them. The usual volume is 0.5,
        // and 0.5 * 20 gives 10; halfway through a fade 0.25 gives 5.
        std::string text;
        for (const PlayedSound& sound : Audio::Current().Sounds())
            if (const std::string& name = sound.clip->Name(); sound.isPlaying && name.find("Environment") != name.npos)
                text += name.substr(name.find("Environment") + 11) + " " +
                        std::to_string(std::lround(sound.source->settings.volume * 20)) + " ";
        return text;
    }

    // Member initialisers run before the constructor's body, so the body can already use the time.
    Ref<EnvironmentTimeModel> time = Find<EnvironmentTimeModel>();
    Ref<GameObject> zone;
};
} // namespace

TEST_F(Ambience, FadesFromDayToNightAndOutWithThePlayer)
{
    application.Run(0.5);
    EXPECT_EQ(Sounds(), "Day 5 ");
    application.Run(1);
    EXPECT_EQ(Sounds(), "Day 10 ");
    time->SetDay(false);
    application.Run(0.5);
    EXPECT_EQ(Sounds(), "Day 5 Night 5 ");
    // The first Day has faded for 0.7 seconds and is at 3. Night fades from the 5 it had reached,
    // and a fifth less is 4. A new Day starts from nothing and is at 2.
    time->SetDay(true); // each sound has only one fade, and none gets lost
    application.Run(0.2);
    EXPECT_EQ(Sounds(), "Day 3 Night 4 Day 2 ");
    application.Run(1);
    EXPECT_EQ(Sounds(), "Day 10 ");

    player->SetPosition({50, 0.05f, 0});
    application.Run(0.5);
    EXPECT_EQ(Sounds(), "Day 5 ");
    player->SetPosition({0, 0.05f, 0}); // back in the zone while its sound fades
    application.Run(0.25);
    player->SetPosition({50, 0.05f, 0});
    application.Run(1.2);
    EXPECT_EQ(Sounds(), "");
    // Outside the zone a new time of day must not start a sound.
    time->SetDay(false);
    application.Run(0.5);
    EXPECT_EQ(Sounds(), "");
}

TEST_F(Ambience, IgnoresArrowsThatComeAndGo)
{
    application.Run(1.5);
    // The arrow lands inside the box. If it counted as a visitor, a second Day would show up, or
    // the first would have dropped to about 8 after the arrow left.
    const Ref<GameObject> arrow = AddObjects(R"([{"template": "Arrow", "position": [2, 1, 0]}])").at(0);
    application.Run(0.2);
    EXPECT_EQ(Sounds(), "Day 10 ");
    arrow->GetTransform().SetPosition({50, 1, 0});
    application.Run(0.2);
    EXPECT_EQ(Sounds(), "Day 10 ");
}

TEST_F(Ambience, FallsSilentWithItsPlace)
{
    application.Run(1.5);
    // The zone goes in the middle of a change, when two sounds are running, and both must end with
    // it.
    time->SetDay(false);
    application.Run(0.5);
    Destroy(*zone);
    application.RunFrame();
    EXPECT_EQ(Sounds(), "");
}

TEST_F(Ambience, TheTimeOfDayIsTheFirstRowOfItsTableThatHoldsTheHour)
{
    const Ref<EnvironmentAudioModel> model = AddObjects(R"([{"name": "Model", "EnvironmentAudioModel": {
        "_environmentAudioConfigs": [
            {"_environmentTimeOfDayID": "Night", "_audioID": "EnvironmentNight", "_timeStart": 20, "_timeEnd": 6},
            {"_environmentTimeOfDayID": "Morning", "_audioID": "Ocean", "_timeStart": 6, "_timeEnd": 9},
            {"_environmentTimeOfDayID": "Day", "_audioID": "EnvironmentDay", "_timeStart": 9, "_timeEnd": 19}
        ]
    }}])")
                                                 .at(0)
                                                 ->GetComponent<EnvironmentAudioModel>();
    std::string times;
    // Night runs past midnight, from 20 to 6. The hour 6 fits both Night and Morning, so the
    // earlier row wins, and 19.5 falls into the gap between 19 and 20.
    for (const float hour : {23.5f, 3.0f, 6.0f, 7.0f, 12.0f, 19.5f})
        times += std::string(NameOf(model->GetEnvironmentTimeOfDayID(hour))) + " ";
    EXPECT_EQ(times, "Night Night Night Morning Day None ");
    EXPECT_EQ(model->GetAudioID(EnvironmentTimeOfDayID::Morning), AudioID::Ocean);
    EXPECT_THROW(model->GetAudioID(EnvironmentTimeOfDayID::None), std::out_of_range);
}
