#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "core/ids/WorldObjectID.h"
#include "creatures/Outfit.h"
#include "engine/audio/Audio.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "vitals/death/PlayerProfileModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Figures : public ControlTest
{
protected:
    // Whether the object is shown in the colour of a hit. That applies to all of its meshes or to none.
    static bool IsLit(const Ref<GameObject>& object)
    {
        const Ref<Material> flash = Assets::Current().Find<Material>("Glow/Hit");
        return std::ranges::any_of(
            object->GetComponentsInChildren<MeshRenderer>(),
            [&](const auto& renderer) { return renderer->SharedMaterial() == flash; });
    }
};
} // namespace

TEST_F(Figures, EachBlowIsSeenAndHeard)
{
    const auto hitTwice = [this](const Ref<GameObject>& thing)
    {
        thing->GetTransform().SetPosition({20, 0, 20}); // out of the player's way
        application.Run(0.5);
        for (int blow = 1; blow <= 2; ++blow)
        {
            SCOPED_TRACE(thing->Name() + ", blow " + std::to_string(blow));
            EXPECT_FALSE(IsLit(thing));
            const std::size_t heard = Audio::Current().Sounds().size();
            thing->GetComponentInChildren<IDamageable>()->Damage(2, player->GetGameObject());
            EXPECT_GT(Audio::Current().Sounds().size(), heard);
            application.RunFrame();
            EXPECT_TRUE(IsLit(thing));
            application.Run(0.5);
        }
        DestroyNow(thing);
    };
    for (const char* const name : {"zombie_base", "skeleton_lite", "wolf", "crab_normal", "stone_giant", "animal_boar"})
        hitTwice(Ref<GameObject>(Instantiate(Assets::Current().FindTemplate(name))));
    for (const auto id : {WorldObjectID::loot_container_barrel, WorldObjectID::brokable_door})
        hitTwice(Ref<GameObject>(Find<WorldObjectCreator>()->Create(id, {}, {1, 0, 0, 0}).GetGameObject()));
}

TEST_F(Figures, ACreatureThatAppearsHurtDoesntFlash)
{
    const Ref<GameObject> lair =
        AddObjects(
            R"([{"name": "Lair", "position": [20, 0, 20], "StageEnemy": {"enemyID": "wolf", "healthShare": 0.6}}])")
            .front();
    application.RunFrame();
    EXPECT_FALSE(IsLit(lair));
}

TEST_F(Figures, AVillagerDoesntFlashWhenTheHouseIsHit)
{
    for (const char* const kind : {"Tools", "WatchTower"})
    {
        const auto house = AddObjects(
                               std::string(R"([{"position": [20, 0, 20], "template": ")") + kind +
                               R"(", "HouseBuilding": {"data": {"level": 1}}}])")
                               .front();
        application.Run(0.5);
        house->GetComponent<IDamageable>()->Damage(2, player->GetGameObject());
        application.RunFrame();
        EXPECT_FALSE(IsLit(house)) << kind;
        DestroyNow(house);
    }
}

TEST_F(Figures, ThePlayerLooksAsChosenAlsoTheNextTime)
{
    const auto head = [this]
    {
        player = Find<Sundrift::PlayerEventHandler>();
        return player->GetTransform().Find("Figure/Hips/Torso/Head")->GetComponent<MeshRenderer>()->GetMesh()->Name();
    };
    EXPECT_EQ(head(), "CastawayManHead");
    Find<PlayerProfileModel>()->SetPlayerGender(false);
    EXPECT_EQ(head(), "CastawayWomanHead");
    application.Run(60); // until the autosave
    Restart();
    EXPECT_EQ(head(), "CastawayWomanHead");
}

TEST_F(Figures, OutfitsFitTheirWearers)
{
    log.Clear();
    for (const char* const folder : {"creatures/figures", "creatures/rigs", "village"})
        for (const auto& file :
             std::filesystem::directory_iterator(PROJECT_FOLDER "/data/templates/" + std::string(folder)))
        {
            if (!file.is_regular_file())
                continue;
            const Ref<GameObject> made = Assets::Current().FindTemplate(file.path().stem().string());
            if (made->GetComponentInChildren<FigureOutfit>(true))
                DestroyNow(Ref<GameObject>(Instantiate(made)));
        }
    EXPECT_FALSE(log.Contains("can't wear"));
}
