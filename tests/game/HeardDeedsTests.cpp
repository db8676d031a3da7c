/*
 * Performs player deeds and compares the names of the clips that begin with the expected ones. The
 * fixture supplies the deeds and Hear, which picks out the sounds begun during one of them. One
 * test strikes built things twice, first lightly and then fatally, and also looks for particles.
 * The other is a single long session whose cases inherit the world, the held item and the view
 * from the cases before them, so their order matters.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/ConstructionTest.h"
#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "core/ids/WorldObjectID.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "items/containers/HotBarModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Whatever the player does has to be heard.
class HeardDeeds : public ConstructionTest
{
protected:
    // The names of the clips that begin meanwhile, in order. Steps and ambience don't count.
    std::vector<std::string> Hear(const std::function<void()>& deed, double seconds = 0.5)
    {
        // The list must only grow while the deed runs, because new sounds are found by index: with
        // 4 entries before and 6 after, entries 4 and 5 are the ones heard.
        const std::vector<PlayedSound>& sounds = Audio::Current().Sounds();
        const std::size_t before = sounds.size();
        deed();
        application.Run(seconds);
        std::vector<std::string> heard;
        for (std::size_t i = before; i < sounds.size(); ++i)
            if (!sounds[i].clip->Name().starts_with("Environment") && sounds[i].clip->Name() != "Ocean")
                heard.push_back(sounds[i].clip->Name());
        return heard;
    }
    void Take(std::string_view item)
    {
        // Choosing slot 0 first makes slot 1 a fresh choice even if it was already in hand, as
        // when two cases in a row call Take.
        const auto hotBar = Find<HotBarModel>();
        hotBar->ItemsContainer().SetItem(1, Share<SavableItem>(ItemsDB::Instance().GetItem(item), 1));
        hotBar->Equp(0);
        hotBar->Equp(1);
        // Time for the change of item to finish, so that its sounds stay out of a later Hear.
        application.Run(0.7);
    }
    // What the player has just built or put down.
    static Ref<GameObject> Build(WorldObjectID kind)
    {
        // The spot is fixed, so whatever was built earlier should be gone or moved before the next
        // call.
        return Find<WorldObjectCreator>()->Create(kind, Vector3(0, 0, 2), glm::identity<Quaternion>()).GetGameObject();
    }
    void Strike(const Ref<GameObject>& thing, float damage) const
    {
        thing->GetComponentInChildren<IDamageable>()->Damage(damage, player->GetGameObject());
    }
    bool IsEffectShown() const
    {
        // Looping effects are left out, since they can have particles without any deed.
        return std::ranges::any_of(
            application.Scenes().FindObjectsOfType<ParticleSystem>(),
            [](const Ref<ParticleSystem>& effect) { return !effect->isLooping && effect->ParticleCount() > 0; });
    }
};
} // namespace

TEST_F(HeardDeeds, WhateverThePlayerHasBuiltKnocksWhenStruckAndLeavesSplinters)
{
    // Both names are prefixes, so numbered variants of a clip match too.
    const struct
    {
        WorldObjectID thing;
        const char *blow, *end;
    } cases[] = {
        {WorldObjectID::defense_barricade_wood, "WoodHit", "LootContainerDestroy"},
        {WorldObjectID::defense_wall_stone_high, "StoneHit", "StoneDestroy"},
        {WorldObjectID::defense_door_wood, "WoodHit", "LootContainerDestroy"},
        {WorldObjectID::trap_bear, "IronHit", "Broken"},
        {WorldObjectID::items_box_wooden_large, "WoodHit", "LootContainerDestroy"},
        {WorldObjectID::Furnance, "StoneHit", "StoneDestroy"},
    };
    for (const auto& [kind, blow, end] : cases)
    {
        SCOPED_TRACE(NameOf(kind));
        const Ref<GameObject> thing = Build(kind);
        application.RunFrame();
        EXPECT_THAT(Hear([&] { Strike(thing, 1); }, 0.02), testing::ElementsAre(testing::StartsWith(blow)));
        EXPECT_FALSE(IsEffectShown());
        // The fatal blow must give both the knock and the sound of the end, in either order. No
        // time is run after it, so both have to begin within the strike itself.
        EXPECT_THAT(
            Hear([&] { Strike(thing, 10000); }, 0),
            testing::UnorderedElementsAre(testing::StartsWith(blow), testing::StartsWith(end)));
        EXPECT_TRUE(IsEffectShown());
        // The splinters must be gone before the next case, which expects no effect after its light
        // blow.
        application.Run(3.1, 0.1);
    }
}

TEST_F(HeardDeeds, EachSoundsOnce)
{
    using testing::StartsWith;
    // Carries an object from one case to the next: the block shot at with the bow serves as the
    // rock, and the fallen house is the one found in ruins.
    Ref<GameObject> thing;
    // AddObjects takes a JSON array, so the single object is wrapped in brackets and the first
    // result is kept.
    const auto put = [&](const char* object) { thing = AddObjects(std::string("[") + object + "]").front(); };
    const auto look = [this](float down)
    {
        Push({.kind = WindowEvent::Kind::MouseMove, .movement = {0, down}});
        application.Run(0.1);
    };
    const auto aim = [&](const char* weapon)
    {
        Take(weapon);
        Click(MouseButton::Right);
        application.Run(3);
        look(-50);
    };
    const auto press = [this] { Click(MouseButton::Left, {100, 300}); };
    const struct
    {
        // Only play runs inside Hear. Whatever prepare sets off before Hear starts counting is
        // ignored, so noisy setup belongs there.
        const char* deed;
        std::function<void()> prepare, play;
        std::vector<testing::Matcher<std::string>> sounds;
    } cases[] = {
        {"jumps", [] {}, [&] { Tap(Key::Space); }, {"PlayerJump", "PlayerLanding"}},
        {"opens the settings", [] {}, [&] { Tap(Key::Escape); }, {"WindowOpen"}},
        {"closes them", [] {}, [&] { Tap(Key::Escape); }, {"Button"}},
        {"builds a wall on nothing",
         [&]
         {
             // Building mode stays on after this case; the next one has to switch it off before it
             // can use an item.
             Find<BuildingHotBarModel>()->SetSelectedCell(1);
             Find<BuildingModeModel>()->SetBuildingActive(true);
         },
         press,
         {"Error"}},
        {"puts a box where one stands",
         [&]
         {
             // The first press puts down a box and the one in play tries the same spot again. The
             // first must succeed, because back() needs an entry in the list.
             Find<BuildingModeModel>()->SetBuildingActive(false);
             Take("items_box_wooden_small");
             press();
             application.Run(0.5);
             // Kept so that the next case can clear the box out of the line of fire.
             thing = Find<WorldObjectsModel>()
                         ->SaveableObjectModels[WorldObjectID::items_box_wooden_small]
                         .back()
                         ->GetGameObject();
             Take("items_box_wooden_small");
         },
         press,
         {"Error"}},
        {"shoots an arrow into sand",
         [&]
         {
             DestroyNow(thing);
             put(R"({"position": [0, 0, 9], "MeshRenderer": {"color": "#ecd9a4"}, "BoxCollider": {"size": [9, 9, 1]}})");
             aim("weapon_bow_hunting");
         },
         press,
         {"BowRelease", "BowStretch", StartsWith("PlayerFootstep")}},
        {"fires at a rock",
         [&]
         {
             // Only the colour of the block changes, yet the expected sound turns from a footstep
             // into a stone hit: the colour decides what the surface sounds like.
             thing->GetComponent<MeshRenderer>()->SetColor({0.6f, 0.58f, 0.54f, 1});
             aim("weapon_pistol_01");
         },
         [&]
         {
             press();
             // Checked at once, inside play, because Hear then runs another 0.9 seconds in which a
             // short puff could vanish.
             EXPECT_TRUE(IsEffectShown()) << "smoke";
         },
         {"WeaponShootRevolver", StartsWith("StoneHit")}},
        {"digs",
         [&]
         {
             DestroyNow(thing);
             Click(MouseButton::Right);
             Take("tool_shovel");
             put(R"({"template": "DiggingPlace", "position": [0, 0, 1.2],
                 "MineableObjectDiggingPlace": {"_data": {"_uuid": "0123456789abcdef0123456789abcdef"}}})");
             // Each of the two aim calls moved the view by -50, so 100 takes back their sum of
             // -100 and brings the view down to the digging place.
             look(100);
         },
         press,
         {"Whoosh02", StartsWith("Dig")}},
        {"has a trap that snaps",
         [&]
         {
             // Build sets the trap near the player, so it is moved to x = 30, where play then
             // drops the besieger right onto it. With its behaviour tree off, the besieger doesn't
             // have to walk there.
             thing = Build(WorldObjectID::trap_bear);
             thing->GetTransform().SetPosition({30, 0, 0});
         },
         [&] { put(R"({"template": "SmallBesieger", "position": [30, 0, 0], "BehaviourTree": {"enabled": false}})"); },
         {"TrapSnap", StartsWith("WoodHit")}},
        {"sees a house fall",
         [&]
         {
             put(R"({"template": "CottageA", "position": [0, 0, 60], "HouseBuilding": {"data": {"level": 1}}})");
             // The house gets two seconds to settle before its fall is listened for.
             application.Run(2);
         },
         [&] { Strike(thing, 10000); },
         {"TreeFall", StartsWith("WoodHit")}},
        {"finds it in ruins",
         [] {},
         [&]
         {
             // Switching the fallen house off and on again must stay silent: the empty list fails
             // on any sound that counts.
             thing->SetActive(false);
             thing->SetActive(true);
         },
         {}},
        {"is shot at behind a palisade",
         [&] { Build(WorldObjectID::defense_wall_wood_high); },
         [&]
         {
             // The half turn points the arrow back from z = 9 towards the palisade, which Build
             // has put at z = 2.
             put(R"({"template": "EnemyArrow", "position": [0, 1, 9], "rotation": [0, 180, 0]})");
             thing->GetComponent<Sundrift::ShaftedProjectile>()->Launch({}, 0);
         },
         {"BowRelease", StartsWith("WoodHit")}},
        {"pulls a lever",
         [&]
         {
             put(R"({"template": "Lever", "position": [9, 0, 0],
                 "ObjectsActivator": {"_shouldSaveProgress": false, "_activatables": ["Lever"]}})");
         },
         [&] { thing->GetComponent<ObjectsActivator>()->Activate(false); },
         {"Switch"}},
        {"lights a bomb",
         [&] { put(R"({"template": "WaterfallEntrance", "position": [0, 0, 90]})"); },
         [&] { thing->GetComponentInChildren<BombDestroyEnter>()->PlantBomb(); },
         {"Fuse"}},
        {"falls into the sea",
         [&]
         {
             // Has to stay the last case, since nothing after it would have ground to stand on.
             // Play is empty because the fall happens while Hear runs.
             DestroyNow(application.Scenes().FindByName("Ground"));
             player->SetPosition({0, 3, 0});
         },
         [] {},
         {"Splash"}},
    };
    for (const auto& [deed, prepare, play, sounds] : cases)
    {
        SCOPED_TRACE(deed);
        prepare();
        // Order and number must both match, so a clip that begins twice fails the case as surely
        // as a missing one.
        EXPECT_THAT(Hear(play, 0.9), testing::ElementsAreArray(sounds));
    }
}
