/*
 * Sets up a player with materials on plain ground and gives building tests their moves. Stand()
 * puts up finished parts without the builder, Choose(), Aim() and PutDotOn() bring a preview
 * before the player, and PressPlace() builds it. Preview(), Standing() and Count() then read the
 * result. The moves let frames run themselves, because the preview follows the player and the
 * camera only as the game goes on.
 */
#pragma once

#include "base/building/BuildingModeModel.h"
#include "base/framework/BuilderBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "control/cameras/CameraSettings.h"
#include "control/ControlTest.h"
#include "engine/camera/Camera.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

// The player has wood and stone, and stands on flat ground.
class ConstructionTest : public ControlTest
{
protected:
    using PartBehaviour = Framewright::Runtimes::PartBehaviour;
    using SocketBehaviour = Framewright::Runtimes::SocketBehaviour;
    using BuildManager = Framewright::Runtimes::BuildManager;
    using BuilderBehaviour = Framewright::Runtimes::BuilderBehaviour;
    using Part = Ref<PartBehaviour>;

    // Everything is removed first, so that the tests can count on exactly 50 of each: a wall for 4
    // wood leaves 46.
    ConstructionTest()
    {
        SetUpGround();
        Find<Game::Models::InventoryModel>()->ItemsContainer().RemoveAllItems();
        for (const char* const item : {"Wood", "Stone", "resource_sugarcane"})
            Find<Game::Models::InventoryOperationsModel>()->AddItemToPlayer(item, 50);
    }
    // The key switches building on and off, so building must be off before this call; a caller
    // that loops has to tap it again at the end of each round.
    void BuildOnSlope(float rise, float heading) // takes the plan out, as a player who has just turned that way
    {
        SetUpGround(rise);
        player->SetPosition({0, 0.05f, 0});
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        Tap(Key::B);
        application.Run(0.2);
    }
    void SetUpGround(float rise = 0) // rise for each metre ahead; the player stands at height 0
    {
        // Both the scene's own floor and the ground of an earlier call must go, or two grounds
        // would lie in each other.
        for (const char* const name : {"Floor", "Ground"})
            if (const Ref<GameObject> old = SceneManager::Current().FindByName(name))
                DestroyNow(old);
        TerrainData& data = Assets::Current().FindOrMake<TerrainData>("Flat");
        // The ground begins 200 m behind the player and 200 * rise below him, so it passes through
        // height 0 at z = 0. With a rise of 0.2 it climbs 80 m, from -40 to 40. A rise other than
        // 0 must be at least 0.025, because the height is kept at 10 m or more.
        data.size = {400, std::max(rise * 400, 10.0f), 400};
        data.SetHeights(2, {0, 0, rise > 0 ? 1.0f : 0, rise > 0 ? 1.0f : 0});
        GameObject& ground = GameObject::Make("Ground");
        ground.SetLayer(Layers::Terrain);
        ground.GetTransform().SetPosition({-200, -200 * rise, -200});
        ground.AddComponent<TerrainCollider>().SetData(data);
        application.Run(0.2);
    }
    // Puts up a finished part, as loading does.
    Part Stand(const std::string& kind, const Vector3& position, float heading = 0)
    {
        // The kind is the rest of the ID's name, such as "wall_solid"; a misspelt one fails here
        // with its name.
        WorldObjectID id{};
        EXPECT_TRUE(ParseEnum("construction_wood_" + kind, id)) << kind;
        const Game::WorldObjectModel& object =
            Find<Game::WorldObjectCreator>()->Create(id, position, Math::FromEuler(0, heading, 0));
        // One frame lets the part start, so that the caller can ask for its sockets or find it
        // last among the parts.
        application.RunFrame();
        return object.GetComponent<PartBehaviour>();
    }
    // Two floors with all their outer walls, without a roof.
    void StandHut()
    {
        for (const float x : {0.0f, 3.0f})
        {
            Stand("foundation_square", {x, 0, 4});
            Stand("wall_solid", {x, 0.3f, 2.5f}, 180);
            Stand("wall_solid", {x, 0.3f, 5.5f});
            // The end walls: x = 0 gives -1.5, facing 270, and x = 3 gives 4.5, facing 90.
            Stand("wall_solid", {x * 2 - 1.5f, 0.3f, 4}, x == 0 ? 270.0f : 90.0f);
        }
    }
    void Choose(const char* part)
    {
        // Leaving the mode first ends the old preview, so the new part gets its own even if
        // building was already on.
        Builder()->ChangeMode(Framewright::Runtimes::BuildMode::None);
        Builder()->SelectPrefab(BuildManager::Instance()->GetPart(part));
        Builder()->ChangeMode(Framewright::Runtimes::BuildMode::Placement);
    }
    void PutDotOn(const Vector3& target, const Vector3& place) // by a player who stands at the place
    {
        player->SetPosition(place);
        // Without its height the direction only turns the player and doesn't tilt him.
        player->SetRotation(Math::LookRotation((target - place) * Vector3(1, 0, 1)));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        const auto camera = Find<Vantor3D::CameraSettings>()->Current();
        // The camera moves around the player as it turns, so the right angles can't be worked out
        // at once. Each frame corrects a share of what is still wrong, as seen from where the eye
        // is now.
        for (int frame = 0; frame < 40; ++frame)
        {
            application.RunFrame();
            const Transform& eye = Camera::Main()->GetTransform();
            const Vector3 now = eye.EulerAngles(), wanted = Math::ToEuler(Math::LookRotation(target - eye.Position()));
            camera->x.value += 0.3f * Math::DeltaAngle(now.y, wanted.y);
            camera->y.value = Math::Clamp01(camera->y.value + 0.003f * Math::DeltaAngle(now.x, wanted.x));
        }
    }
    // Shows the preview of a part to a player who stands there with the view as it is after a walk, or looks up.
    Vector3 Aim(const char* part, const Vector3& place, float heading, bool isUp = false)
    {
        Choose(part);
        player->SetPosition(place);
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        // The value runs from 0 to 1, and at 0 the camera looks up.
        if (isUp)
            Find<Vantor3D::CameraSettings>()->Current()->y.value = 0;
        application.Run(0.5);
        return Preview();
    }
    void Tap(Key key)
    {
        // Press and release fall into different frames, so the game sees the key go down and come
        // up.
        Press(key);
        application.RunFrame();
        Release(key);
        application.RunFrame();
    }
    void PressPlace() // with the mouse
    {
        Click(MouseButton::Left, {100, 300});
        application.Run(0.1);
    }
    static std::size_t Standing(WorldObjectID kind)
    {
        return Find<Game::Models::WorldObjectsModel>()->SaveableObjectModels[kind].size();
    }
    static Ref<BuilderBehaviour> Builder() { return BuilderBehaviour::Instance(); }
    // Needs a preview: with building off there is none whose place could be read.
    static Vector3 Preview() { return Builder()->CurrentPreview()->GetTransform().Position(); }
    static int Count(const char* item) { return Find<Game::Models::InventoryOperationsModel>()->GetItemCount(item); }
};
