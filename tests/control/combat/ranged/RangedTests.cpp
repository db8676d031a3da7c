/*
 * Plays bows and guns through mouse, finger and key events, and judges them by what is then in the
 * scene: wounds, arrows, views and wear. The usual course is a right click that starts the aim, a
 * wait until the weapon is ready, something put on the ray through the middle of the view, a left
 * click and a short run of the clock. A second right click ends the aim, so rounds that share a
 * player must leave it as they found it. Searches cover the whole scene, so old arrows and targets
 * are destroyed, or left to vanish, before the next round.
 */
#include "base/building/BuildingModeModel.h"
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/combat/ranged/DrawnShot.h"
#include "control/combat/ranged/Projectiles.h"
#include "control/ControlTest.h"
#include "control/cursors/CursorViews.h"
#include "control/movement/PlayerMovementFacade.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/animation/Animator.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/camera/Camera.h"
#include "engine/camera/Cameras.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Asset.h"
#include "engine/ui/Image.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemsDB.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"

using Game::SavableItem;

namespace
{
// Keeps each blow in a list instead of a sum, so that a test can tell one hit of 30 from two
// smaller ones.
class Dummy : public Component, public IDamageable
{
public:
    void Damage(float value, Ref<GameObject> from) override
    {
        hits.push_back(value);
        by = from;
    }
    std::vector<float> hits;
    Ref<GameObject> by;
};
REGISTER_TYPE(Dummy)

// The player with a bow in hand, and an axe in the next cell. He looks straight ahead.
class RangedTest : public ControlTest
{
protected:
    // The cells are filled before one is equipped, and the short run lets the camera take up its
    // new height before a test reads the view.
    RangedTest()
    {
        bow = Put(1, "weapon_bow_hunting");
        axe = Put(2, "tool_hatchet");
        hotBar->Equp(1);
        LookDown(0.2f);
        application.Run(0.1);
    }
    // From 0, upwards, to 1, at his feet; after a walk it is about 0.45.
    static void LookDown(float share) { Find<Vantor3D::CameraSettings>()->Current()->y.value = share; }
    // Replaces whatever is in the cell, even the one in hand. Tests follow the item's wear through
    // the returned pointer.
    std::shared_ptr<SavableItem> Put(int cell, std::string_view name)
    {
        const auto item = Share<SavableItem>(Game::Models::ItemsDB::Instance().GetItem(name), 1);
        hotBar->ItemsContainer().SetItem(cell, item);
        return item;
    }
    static float Durability(const std::shared_ptr<SavableItem>& item)
    {
        return item->GetProperty("Durability")->Float.Current;
    }
    // Goes through the window's events as a real mouse does; the view has turned by the time this
    // returns.
    void Look(Vector2 way)
    {
        Push({.kind = WindowEvent::Kind::MouseMove, .movement = way});
        application.Run(0.1);
    }
    // A target as small as a head, in the middle of the view.
    Ref<Dummy> AddTarget(float distance)
    {
        GameObject& target = GameObject::Make("Target");
        // The place is taken from the view at this moment, so call this after the camera has
        // settled; a later turn leaves the target off the dot.
        target.GetTransform().SetPosition(Camera::Main()->ViewportRay({0.5f, 0.5f}).At(distance));
        target.AddComponent<SphereCollider>().SetRadius(0.12f);
        return target.AddComponent<Dummy>();
    }
    // Counts flying and stuck arrows alike, so it tells whether a shot was fired, not whether it
    // is still in the air.
    std::size_t Arrows() const { return application.Scenes().FindObjectsOfType<ArrowProjectile>().size(); }

    // Stands before the items because the constructor's body fills the cells through it.
    const Ref<Game::Models::HotBarModel> hotBar = Find<Game::Models::HotBarModel>();
    std::shared_ptr<SavableItem> bow, axe;
};
} // namespace

TEST_F(RangedTest, AnArrowHitsTheMiddleOfTheScreenOnceAndSticks)
{
    for (const float distance : {3.2f, 12.0f, 40.0f})
    {
        // A toggle: the same click at the end of the round lowers the bow again.
        Click(MouseButton::Right);
        application.Run(0.5);
        Look({30, -15});
        const Ref<Dummy> target = AddTarget(distance);
        Click(MouseButton::Left); // not drawn yet
        EXPECT_EQ(Arrows(), 0u);
        // The bow takes 0.8 seconds to draw. The click above came after about 0.6, the next one
        // comes after about 1.
        application.Run(0.4);
        const float durability = Durability(bow);
        Click(MouseButton::Left);
        EXPECT_EQ(Arrows(), 1u);
        // The click alone costs nothing yet; the point of wear is taken while the shot runs its
        // course.
        EXPECT_EQ(Durability(bow), durability);
        application.Run(1);
        EXPECT_THAT(target->hits, testing::ElementsAre(30)) << distance;
        EXPECT_EQ(target->by, Ref<GameObject>(player->GetGameObject()));
        EXPECT_TRUE(log.Contains("Target")) << "the log names what was hit";
        // Otherwise the next distance would find this round's line and pass without a hit of its
        // own.
        log.Clear();
        EXPECT_EQ(Durability(bow), durability - 1);

        // The arrow moves with the target, until it vanishes.
        const Ref<ArrowProjectile> arrow = target->GetGameObject().GetComponentInChildren<ArrowProjectile>();
        ASSERT_TRUE(arrow);
        const Vector3 before = arrow->GetTransform().Position();
        target->GetTransform().SetPosition(target->GetTransform().Position() + Vector3(0, 5, 0));
        // Together with the second above this makes 9.9 since the shot; the 0.2 below carry it
        // past the arrow's 10 seconds.
        application.Run(8.9);
        ASSERT_TRUE(arrow);
        EXPECT_NEAR(glm::distance(arrow->GetTransform().Position(), before), 5, 1e-3f);
        application.Run(0.2);
        EXPECT_FALSE(arrow);
        Click(MouseButton::Right);
        application.Run(0.5);
    }
}

TEST_F(RangedTest, EachShotSticksWhereItHitsASlantedWallHoweverThinAndFar)
{
    GameObject& wall = GameObject::Make("Wall");
    // Just 6 centimetres thick: a shot that moved in long steps without looking between them would
    // skip it.
    wall.AddComponent<BoxCollider>().SetSize({60, 20, 0.06f});
    for (const auto& [cell, weapon] : {std::pair(1, "weapon_bow_hunting"), {3, "weapon_pistol_01"}})
    {
        Put(cell, weapon);
        hotBar->Equp(cell);
        Click(MouseButton::Right);
        for (const float distance : {1.5f, 4.0f, 8.0f, 13.0f, 21.0f, 34.0f, 55.0f, 70.0f})
        {
            // On a wall turned by 50 degrees a shot that strays 1 centimetre sideways strikes
            // about 1.2 centimetres nearer or farther, so errors in direction show up in depth as
            // well.
            wall.GetTransform().SetPositionAndRotation({0, 0, distance}, Math::FromEuler(0, 50, 0));
            application.Run(2.5); // until the weapon is ready
            Click(MouseButton::Left);
            application.Run(1);
            const auto arrow = wall.GetComponentInChildren<ArrowProjectile>();
            ASSERT_TRUE(arrow) << weapon << " at " << distance << " metres";
            // Projecting the arrow back into the picture gives the same measure at 1.5 and at 70
            // metres: 0.003 of the picture's width or height.
            const Vector3 seen = Camera::Main()->WorldToViewport(arrow->GetTransform().Position());
            EXPECT_NEAR(seen.x, 0.5f, 0.003f);
            EXPECT_NEAR(seen.y, 0.5f, 0.003f);
            // The search in the wall's children must find the next arrow, not this one.
            DestroyNow(arrow->GetGameObject());
        }
        // Ends the aim, so that the same click starts it for the next weapon.
        Click(MouseButton::Right);
    }
}

TEST_F(RangedTest, ArrowsFlyThroughWindowsAndBarricadesButThroughNoWallHoweverNear)
{
    // The template's name is left open on purpose; the entries below finish it and close its
    // quote.
    const std::string part =
        R"("PartBehaviour": {"UseConditionalPhysics": false}, "template": "construction_wood_wall_)";
    const struct
    {
        std::string thing;
        float height; // at which the shot crosses it
        bool letsPass;
    } things[] = {
        {part + "window\"", 1.5f, true},
        {part + "window\"", 0.7f, false},
        {part + "window\"", 2.2f, false},
        {part + "solid\"", 1.5f, false},
        {R"("template": "defense_barricade_wood")", 0.8f, true},
        {R"("template": "defense_wall_wood_middle")", 1, false}};
    Click(MouseButton::Right);
    application.Run(0.5);
    for (const auto& [thing, height, letsPass] : things)
        for (const float distance : {0.5f, 0.7f, 0.9f, 1.3f, 2.5f})
        {
            SCOPED_TRACE(testing::Message() << thing << " at " << distance << " metres, " << height << " high");
            const Ray sight = Camera::Main()->ViewportRay({0.5f, 0.5f});
            // Follows the sight until its z is the wanted distance in front of the player. With
            // the player at 0, the eye at -3, a direction.z of 0.95 and a distance of 0.8, that is
            // 3.8 / 0.95 = 4 metres along the ray.
            const Vector3 crossing = sight.At((Place().z + distance - sight.origin.z) / sight.direction.z);
            const Ref<GameObject> wall = AddObjects("[{" + thing + "}]").front();
            // Puts the wall's foot the given height below the crossing, which then lies 0.2 to the
            // side of the wall's origin. The height thus picks what the shot meets: the opening,
            // or the boards below or above it.
            wall->GetTransform().SetPosition(crossing - Vector3(0.2f, height, 0));
            // Nine metres are counted from the camera, which puts the target behind the wall.
            const Ref<Dummy> target = AddTarget(9);
            application.Run(0.7); // until the bow is drawn again
            Click();
            application.Run(0.2);
            EXPECT_EQ(target->hits.size(), letsPass ? 1u : 0u);
            // Asked as well as the hit, since a shot that merely went astray would also leave the
            // target unhurt.
            EXPECT_EQ(bool(wall->GetComponentInChildren<ArrowProjectile>()), !letsPass) << "it sticks in what stops it";
            // An arrow that stuck goes with whatever it is in, be it the target or the wall, so
            // the next round begins without one.
            DestroyNow(Ref(target->GetGameObject()));
            DestroyNow(wall);
        }
}

// A tree or a wall beside the line of sight doesn't stop the shot, unless the archer would have to shoot through it.
TEST_F(RangedTest, AShotPassesWhateverStandsBesideTheLineOfSight)
{
    Click(MouseButton::Right);
    application.Run(0.5);
    const auto isHit = [&](const char* obstacle, float aside, float ahead)
    {
        const Transform& eye = Camera::Main()->GetTransform();
        const auto thing = AddObjects(obstacle).front();
        // The camera stands behind the player, so distances are counted from him: this is how far
        // along the view he is. If it is 3 metres, an obstacle 1 metre ahead goes 4 metres from
        // the eye.
        const float besidePlayer = glm::dot(Place() - eye.Position(), eye.Forward());
        thing->GetTransform().SetPosition(
            eye.Position() + eye.Forward() * (besidePlayer + ahead) + eye.Right() * aside);
        // Fourteen metres past the player, beyond the farthest trunk at 11.
        const Ref<Dummy> target = AddTarget(besidePlayer + 14);
        application.Run(0.7); // until the bow is drawn again
        Click();
        application.Run(0.4);
        const bool isHit = !target->hits.empty();
        DestroyNow(thing);
        DestroyNow(Ref(target->GetGameObject()));
        return isHit;
    };
    // Half its width is 0.15, so at 0.25 aside its bark is 0.1 from the line of sight, and at 0.4
    // it is 0.25.
    constexpr const char* trunk = R"([{"BoxCollider": {"size": [0.3, 6, 0.3]}}])";
    for (const float ahead : {1.0f, 1.6f, 2.5f, 4.0f, 7.0f, 11.0f})
        for (const float aside : {-0.4f, -0.25f, 0.25f})
            EXPECT_TRUE(isHit(trunk, aside, ahead)) << "a trunk " << ahead << " metres ahead, " << aside << " aside";
    // This one is 12 metres long and reaches from 5 metres behind the player to 7 ahead. It runs
    // on the left of the sight, the side from which the arrow sets out, so here the arrow has to
    // cross it.
    EXPECT_FALSE(isHit(R"([{"layer": "Scenery", "BoxCollider": {"size": [0.1, 6, 12]}}])", -0.2f, 1)) << "a wall";
}

TEST_F(RangedTest, WhatTheDotIsOnStaysUnderItWhenTheBowIsRaisedAndLowered)
{
    // The angle in degrees between the middle of the view and a place, which compares views from
    // two different camera positions.
    const auto offDot = [](const Vector3& place)
    {
        const Transform& eye = Camera::Main()->GetTransform();
        return Math::Angle(eye.Forward(), place - eye.Position());
    };
    const auto wall = AddObjects(R"([{"layer": "Scenery", "BoxCollider": {"size": [9, 9, 0.2]}}])").front();
    for (const float behind : {30.0f, 1.2f}) // a wall at his back brings both cameras closer
        for (const float down : {0.3f, 0.45f, 0.7f, 0.9f})
        {
            SCOPED_TRACE(testing::Message() << down << ", a wall " << behind << " behind");
            // Puts him back, so that each round starts from the same spot.
            player->SetPosition({0, 0.05f, 0});
            wall->GetTransform().SetPosition({0, 0, -behind});
            LookDown(down);
            application.Run(1);
            const Ray sight = Camera::Main()->ViewportRay({0.5f, 0.5f});
            // Where the sight meets the ground at y = 0: an eye 2 metres high that looks down with
            // direction.y = -0.5 gets there after 2 / 0.5 = 4 metres. This works only for a view
            // that points downwards.
            const Vector3 ground = sight.At(sight.origin.y / -sight.direction.y);
            Click(MouseButton::Right);
            application.Run(0.4);
            EXPECT_LT(offDot(ground), 1.5f);
            // The raised view comes to rest before its own dot is taken as the mark for the way
            // back.
            application.Run(0.5);
            const Ray aim = Camera::Main()->ViewportRay({0.5f, 0.5f});
            Click(MouseButton::Right);
            application.Run(0.5);
            // Going back is measured against the dot of the raised view, not the first one, so
            // that errors of both ways don't add up.
            EXPECT_LT(offDot(aim.At(aim.origin.y / -aim.direction.y)), 2);
        }
}

TEST_F(RangedTest, AnArrowPassesAnEdgeAsCloselyAsTheDot)
{
    Click(MouseButton::Right);
    application.Run(0.5);
    for (const float distance : {1.6f, 3.0f, 6.0f})
        for (const float above : {-0.02f, 0.01f, 0.02f, 0.04f}) // metres from the edge to the line of sight
        {
            const Ray sight = Camera::Main()->ViewportRay({0.5f, 0.5f});
            GameObject& wall = GameObject::Make("Wall");
            wall.AddComponent<BoxCollider>().SetSize({3, 1, 0.02f});
            // The wall is 1 metre high, so its middle goes half a metre, and the margin, below the
            // sight. With 0.01 the top edge is 1 centimetre under the line and the arrow must
            // clear it; with -0.02 the edge rises 2 centimetres over the line and must stop it.
            wall.GetTransform().SetPosition(
                sight.At((distance - sight.origin.z) / sight.direction.z) - Vector3(0, 0.5f + above, 0));
            const Ref<Dummy> target = AddTarget(14);
            application.Run(0.9); // until the bow is drawn again
            Click();
            application.Run(0.3);
            EXPECT_EQ(target->hits.size(), above > 0 ? 1u : 0u) << distance << ", " << above;
            DestroyNow(Ref(target->GetGameObject()));
            DestroyNow(Ref(wall));
        }
}

TEST_F(RangedTest, OneSeesTheArrowFlyFromTheBowToTheDot)
{
    for (const float distance : {4.0f, 12.0f, 40.0f})
    {
        SCOPED_TRACE(distance);
        Click(MouseButton::Right);
        application.Run(1);
        const Ref<Dummy> target = AddTarget(distance);
        Click();
        // One shot makes two objects: the projectile, which isn't shown at first, and a DrawnShot
        // that is seen flying in its place.
        const auto arrow = application.Scenes().FindObjectOfType<ArrowProjectile>();
        const auto drawn = application.Scenes().FindObjectOfType<DrawnShot>();
        ASSERT_TRUE(arrow && drawn);
        const auto look = drawn->GetComponent<MeshRenderer>();
        // How far left of the middle the drawn arrow is, as a share of the picture's width. It
        // starts at the bow and has to come down to about 0.
        const auto aside = [&] { return 0.5f - Camera::Main()->WorldToViewport(look->GetTransform().Position()).x; };
        EXPECT_GT(aside(), 0.06f);
        int pictures = 0;
        // Lasts as long as the drawn arrow is visible. The old value is taken again after each
        // frame, so the arrow may stand still in the picture but not swing back outwards.
        for (float before = aside(); look->IsEnabled(); before = aside(), ++pictures)
        {
            EXPECT_FALSE(arrow->GetComponent<MeshRenderer>()->IsEnabled()) << "there is only one arrow";
            application.RunFrame();
            EXPECT_LE(aside(), before + 1e-5f);
        }
        // Even at 4 metres the flight must fill at least five frames, or nobody would see it.
        EXPECT_GT(pictures, 4);
        EXPECT_NEAR(aside(), 0, 0.02f);
        // The real arrow takes over in the frame in which the drawn one goes out, so there is no
        // gap between them.
        EXPECT_TRUE(arrow->GetComponent<MeshRenderer>()->IsEnabled());
        application.Run(0.2);
        EXPECT_FALSE(drawn);
        // The next round looks for an arrow anywhere in the scene and would otherwise find this
        // one.
        DestroyNow(arrow->GetGameObject());
        DestroyNow(Ref(target->GetGameObject()));
        Click(MouseButton::Right);
        application.Run(0.5);
    }
}

// The dot is on the head, the back or a leg of an animal that is seen from any side, and on one that walks by.
TEST_F(RangedTest, WhateverShowsOfACreatureIsHit)
{
    const struct
    {
        const char* kind;
        std::vector<const char*> joints;
        float lead = 0; // seconds that the dot is ahead of it: a small head would be gone when the arrow comes
    } creatures[] = {
        {"deer", {"Body/Neck/Head", "Body", "Body/BackLeft"}},
        {"animal_wolf", {"Body/Neck/Head", "Body"}},
        {"animal_bear", {"Body/Neck/Head"}},
        {"rabbit", {"Body/Neck/Head", "Body"}, 0.1f},
        {"animal_chicken", {"Body/Neck/Head", "Body"}},
        {"crab_normal", {"Shell/LeftClaw/Pincer"}},
        {"troll", {"Hips/Torso/Head"}}};
    Click(MouseButton::Right);
    application.Run(0.5);
    for (const auto& [kind, joints, lead] : creatures)
        for (const char* const joint : joints)
            for (const auto& [distance, heading, pace] :
                 {std::tuple(7.0f, 90.0f, 0.0f), {12.0f, 0.0f, 0.0f}, {14.0f, 270.0f, 1.3f}, {25.0f, 90.0f, 0.0f}})
            {
                const auto creature = AddObjects(R"([{"template": ")" + std::string(kind) + R"("}])").front();
                // With its mind, behaviour tree and agent off, nothing but this test moves the
                // creature. Not each kind has a tree, hence the check.
                creature->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
                if (const auto tree = creature->GetComponent<BehaviourTree>())
                    tree->SetEnabled(false);
                creature->GetComponent<NavMeshAgent>()->SetEnabled(false);
                Transform& body = creature->GetTransform();
                body.SetRotation(Math::FromEuler(0, heading, 0));
                application.Run(0.9); // until the bow is drawn again
                // The paths start below the model's first child, whose name differs between kinds.
                const Ref<Renderer> part = body.Find("Model")->Child(0)->Find(joint)->GetComponent<Renderer>();
                // Moves the whole body by the gap between the part's centre and the point on the
                // sight, so the part itself is under the dot. The lead sets it back along its way:
                // a rabbit at 1.3 metres a second starts 0.13 metres short and walks into the dot.
                body.SetPosition(
                    body.Position() + Camera::Main()->ViewportRay({0.5f, 0.5f}).At(distance) -
                    part->GetBounds().center - body.Forward() * (pace * lead));
                int hits = 0;
                const auto health = creature->GetComponent<IHealth>();
                float before = health->Health();
                Click();
                for (int i = 0; i < 40; ++i)
                {
                    // A step for one of 60 frames a second; in 40 frames a walking creature covers
                    // about 0.87 metres.
                    body.SetPosition(body.Position() + body.Forward() * (pace / 60));
                    application.RunFrame();
                    // Counts the frames in which health fell: exchange hands back the old value
                    // and stores the new one. A second wound in a later frame would make it 2.
                    hits += health->Health() < std::exchange(before, health->Health());
                }
                EXPECT_TRUE(creature->GetComponentInChildren<ArrowProjectile>()) << "the arrow sticks in it";
                EXPECT_EQ(hits, 1) << kind << ", " << joint << " at " << distance << " metres, turned by " << heading;
                DestroyNow(creature);
            }
}

// It is seen while the bomber climbs out of the ground, bent towards the player, and when it runs away from him.
TEST_F(RangedTest, ABomberThatIsShotInTheBarrelOnItsBackBlowsUp)
{
    constexpr int atRandom = 2; // of the 16 shots; barrels sway, and one shot in thirty hits the body beside it
    std::vector<std::string> missed;
    Click(MouseButton::Right);
    // At 180 it faces the player and is shot while it climbs out; the other three turn their backs
    // and run off, straight or at a slant.
    for (const auto& [heading, runs] : {std::pair(180.0f, false), {-30.0f, true}, {0.0f, true}, {30.0f, true}})
        for (const float distance : {6.0f, 8.0f, 10.3f, 12.0f})
        {
            const auto bomber = AddObjects(R"([{"template": "skeleton_kamikadze"}])").front();
            bomber->GetComponent<BehaviourTree>()->SetEnabled(false);
            bomber->GetComponent<NavMeshAgent>()->SetEnabled(false);
            Transform& body = bomber->GetTransform();
            body.SetRotation(Math::FromEuler(0, heading, 0));
            application.Run(runs ? 2.5 : 1.5);
            // Thirty steps of 0.08 take it 2.4 metres away and bring it into its running pose. For
            // the one that climbs the loop ends at once.
            for (int frame = 0; runs && frame < 30; ++frame, application.RunFrame())
                body.SetPosition(body.Position() + body.Forward() * 0.08f);
            const Ref<Transform> barrel = body.Find("Model/Figure/Hips/Torso/Barrel");
            // Done after the run, since the barrel moves with the pose; it is the barrel and not
            // the body that goes under the dot.
            body.SetPosition(
                body.Position() + Camera::Main()->ViewportRay({0.5f, 0.5f}).At(distance) - barrel->Position());
            Click();
            application.Run(0.3);
            // A barrel that has blown up is no longer shown, so one that still is counts as
            // missed.
            if (barrel->Find("Look")->GetGameObject().IsActiveSelf())
                missed.push_back(std::to_string(heading) + ", " + std::to_string(distance));
            DestroyNow(bomber);
        }
    EXPECT_LE(missed.size(), atRandom) << testing::PrintToString(missed);
}

// A creature's collider is wider than its flanks, and stays upright when it falls.
TEST_F(RangedTest, AnArrowStaysInTheBodyThatItHits)
{
    Click(MouseButton::Right);
    for (const char* const kind : {"deer", "animal_wolf", "zombie_base"})
    {
        SCOPED_TRACE(kind);
        const auto creature =
            AddObjects(R"([{"template": ")" + std::string(kind) + R"(", "position": [0, 0, 30]}])")[0];
        creature->GetComponent<NavMeshAgent>()->SetEnabled(false);
        // Far less than an arrow takes, so the one hit kills it and it falls with the arrow
        // inside.
        creature->GetComponent<Game::Models::EnemyHealthModel>()->SetHealth(5);
        Transform& body = creature->GetTransform();
        body.SetRotation(Math::FromEuler(0, 90, 0));
        application.Run(1.5); // until the bow is drawn
        // Aims at the middle of the collider, seen from the side.
        body.SetPosition(
            body.Position() + Camera::Main()->ViewportRay({0.5f, 0.5f}).At(11) -
            creature->GetComponent<Collider>()->GetBounds().center);
        Click();
        // The times add up: the second look comes 2.2 seconds after the shot.
        for (const double seconds : {0.2, 2.0}) // it still stands; it lies
        {
            application.Run(seconds);
            const auto arrow = creature->GetComponentInChildren<ArrowProjectile>();
            ASSERT_TRUE(arrow);
            // The middle of the arrow's own collider, in the world's coordinates.
            const Vector3 point = arrow->GetTransform().TransformPoint(arrow->GetComponent<Collider>()->Center());
            float gap = 1000;
            // The arrow is a child by now and has a renderer too. It is left out, since its own
            // box would make the gap about nothing whatever the body did.
            for (const auto& part : creature->GetComponentsInChildren<Renderer>())
                if (part->GetGameObject().GetComponent<ArrowProjectile>() != arrow)
                {
                    const Bounds bounds = part->GetBounds();
                    // Clamping gives the nearest point of the part's box, or the point itself when
                    // it is inside. A box that ends at 0.50 and an arrow at 0.52 leave a gap of
                    // 0.02, which still passes.
                    gap = std::min(gap, Math::Distance(point, glm::clamp(point, bounds.Min(), bounds.Max())));
                }
            EXPECT_LT(gap, 0.03f) << "after " << seconds << " seconds";
        }
        DestroyNow(creature);
    }
}

TEST_F(RangedTest, ABallHitsWhateverRunsBy)
{
    Put(3, "weapon_pistol_01");
    hotBar->Equp(3);
    Click(MouseButton::Right);
    application.Run(0.5);
    for (const float distance : {10.0f, 25.0f, 40.0f})
        for (const float pace : {-7.0f, 1.3f, 7.0f}) // metres a second
        {
            const Ref<Dummy> target = AddTarget(distance);
            // As wide as a body, not a head: the test is about speed, not about a fine aim.
            target->GetComponent<SphereCollider>()->SetRadius(0.45f);
            application.Run(2.5); // until the pistol is loaded
            Click();
            for (int i = 0; i < 30; ++i)
            {
                // At 7 metres a second this is about 0.12 metres a frame, so the dot is off a
                // target with a radius of 0.45 after about four frames.
                target->GetTransform().Translate({pace / 60, 0, 0});
                application.RunFrame();
            }
            EXPECT_EQ(target->hits.size(), 1u) << pace << " m/s, " << distance << " metres away";
            DestroyNow(Ref(target->GetGameObject()));
        }
}

TEST_F(RangedTest, GunsShootNoArrows)
{
    for (const auto& [weapon, mesh] : std::initializer_list<std::pair<const char*, const char*>>{
             {"weapon_bow_hunting", "ArrowModel"},
             {"weapon_crossbow_simple", "ArrowModel"},
             {"weapon_pistol_01", "BulletModel"},
             {"weapon_muscet_handmade", "BulletModel"}})
    {
        SCOPED_TRACE(weapon);
        Put(3, weapon);
        hotBar->Equp(3);
        Click(MouseButton::Right);
        application.Run(2.5);
        Click(MouseButton::Left);
        const auto shot = application.Scenes().FindObjectOfType<ArrowProjectile>();
        ASSERT_TRUE(shot);
        // Balls and arrows are the same kind of projectile; the mesh is what tells them apart.
        EXPECT_EQ(shot->GetComponent<MeshRenderer>()->GetMesh(), Assets::Current().Find<Mesh>(mesh));
        DestroyNow(shot->GetGameObject());
        // Changing to the axe ends the aim, so the next right click begins a new one.
        hotBar->Equp(2);
        application.Run(0.5);
    }
}

TEST_F(RangedTest, AFoeHitFromAfarShowsItsHealthAndAGunKicksMoreThanABow)
{
    Put(3, "weapon_pistol_handmade");
    float kicks[2]{};
    // The cell divided by 2 is the index of the kick: 1 gives 0 for the bow, 3 gives 1 for the
    // pistol.
    for (const int cell : {1, 3})
    {
        hotBar->Equp(cell);
        application.Run(0.1);
        Click(MouseButton::Right);
        application.Run(3); // until it is drawn or loaded
        const Ref<GameObject> foe = AddObjects(R"([{"template": "skeleton_warrior", "position": [0, 0, 25]}])").front();
        foe->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
        foe->GetTransform().SetPosition(
            Camera::Main()->ViewportRay({0.5f, 0.5f}).At(25) - Vector3(0, 1, 0)); // it stands where the dot is
        foe->GetComponent<NavMeshAgent>()->SetEnabled(false);
        application.RunFrame();
        Click(MouseButton::Left);
        // Keeps the strongest shake of twelve frames, the first of them read right after the
        // click, because a kick dies away and a single reading could miss its peak.
        for (int frame = 0; frame < 12; ++frame, application.RunFrame())
            kicks[cell / 2] = std::max(kicks[cell / 2], glm::length(Cameras::Current().ShakeOffset()));
        application.Run(1);
        const auto& shown = Game::Views::ViewsSystem::Instance()->ActiveViews();
        const auto bars = shown.find(ViewConfigID::CreatureHealth);
        // A kind of view can stay in the map with an empty list, so both are asked.
        EXPECT_TRUE(bars != shown.end() && !bars->second.empty()) << "cell " << cell;
        Click(MouseButton::Right);
        DestroyNow(foe);
        application.Run(0.5);
    }
    EXPECT_GT(kicks[1], 2 * kicks[0]);
}

TEST_F(RangedTest, AShotWearsTheWeaponThatFiredWhateverComesNext)
{
    // Read before the shot: worn is what the bow should have left after one.
    const float worn = Durability(bow) - 1, axeBefore = Durability(axe);
    Click(MouseButton::Right);
    application.Run(1);
    Click(MouseButton::Left);
    hotBar->Equp(2); // before the shot leaves
    application.Run(0.5);
    EXPECT_EQ(Durability(bow), worn);
    EXPECT_EQ(Durability(axe), axeBefore);
    EXPECT_FALSE(player->GetComponent<PlayerMovementFacade>()->Aim());

    // The same when the player is switched off in the middle of a shot.
    hotBar->Equp(1);
    Click(MouseButton::Right);
    application.Run(1);
    Click(MouseButton::Left);
    player->GetGameObject().SetActive(false);
    // No time has passed since he was switched off: the shot under way is paid for at once, not
    // lost.
    EXPECT_EQ(Durability(bow), worn - 1);
    application.Run(1);
    player->GetGameObject().SetActive(true);
    application.Run(1);
    // There is no new right click, so this shot also shows that he still aims after he is switched
    // on again.
    Click(MouseButton::Left);
    application.Run(0.5);
    EXPECT_EQ(Durability(bow), worn - 2);

    // One point left and no repair to come, so the next shot is its last.
    bow->GetProperty("Durability")->Float.Current = 1;
    bow->GetProperty("Repair count")->Int.Current = 0;
    application.Run(1);
    Click(MouseButton::Left);
    hotBar->Equp(2);
    // The click and the change of cell don't remove it yet; that happens with the shot. Then cell
    // 1 must be emptied while the axe in cell 2 stays in hand.
    EXPECT_TRUE(hotBar->ItemsContainer().IsHasItemInCell(1));
    application.Run(0.5);
    EXPECT_FALSE(hotBar->ItemsContainer().IsHasItemInCell(1)) << "it is worn out for good";
    EXPECT_EQ(hotBar->EquipCellId(), 2);
}

TEST_F(RangedTest, AnotherWeaponInTheSameCellIsHeldInItsOwnWayAndDrawnAnew)
{
    const auto animator = player->GetComponent<Animator>();
    Click(MouseButton::Right);
    application.Run(2.5);
    // The animator keeps the way of holding as a float, so the enum is converted before they are
    // compared.
    EXPECT_EQ(animator->GetFloat("Hold"), static_cast<float>(WeaponHold::Bow));
    Put(1, "weapon_pistol_01"); // as from the bag
    application.Run(0.1);
    EXPECT_EQ(animator->GetFloat("Hold"), static_cast<float>(WeaponHold::Pistol));
    // The bow had been ready for long; the pistol mustn't inherit that and has to be loaded from
    // the start.
    Click(MouseButton::Left);
    EXPECT_EQ(Arrows(), 0u) << "it isn't ready yet";
    // The aim goes on through the exchange, so waiting is enough and no right click is needed.
    application.Run(2.5);
    Click(MouseButton::Left);
    EXPECT_EQ(Arrows(), 1u);
}

TEST_F(RangedTest, WhoHoldsTheButtonShootsOnceWhenHeLetsGo)
{
    // The finger's place below is in pixels, so the size of the screen has to be fixed.
    Screen::Current().SetSize({1920, 1080});
    // Presses or lets go by finger or by mouse, then runs a frame so that the input is read.
    const auto hold = [&](bool isFinger, bool isDown)
    {
        using enum WindowEvent::Kind;
        if (isFinger)
            Touch(isDown ? FingerDown : FingerUp, {1750, 280});
        else
            Push({.kind = isDown ? MouseDown : MouseUp});
        application.RunFrame();
    };
    for (const bool isFinger : {false, true})
        for (const double pressedAt : {-0.5, 0.2, 1.5}) // seconds after the aim began; the bow is drawn after 0.8
        {
            SCOPED_TRACE(testing::Message() << "finger " << isFinger << ", pressed at " << pressedAt);
            input->SetMobileInput(isFinger);
            // Pressed before the aim begins and held into it, which must count the same as a press
            // during the aim.
            if (pressedAt < 0)
                hold(isFinger, true);
            application.Run(0.5);
            // Started directly, so that the finger and mouse rounds begin alike and the right
            // button plays no part.
            player->Aim.ForceStart();
            // A negative time becomes a run of 0, as that press has already happened.
            application.Run(std::max(pressedAt, 0.0));
            if (pressedAt > 0)
                hold(isFinger, true);
            application.Run(1.5);
            // By now the bow has been drawn for a while, at the least 1.5 seconds after the aim
            // began, so it is the held button that keeps the shot back.
            EXPECT_EQ(Arrows(), 0u);
            hold(isFinger, false);
            application.Run(1.5);
            EXPECT_EQ(Arrows(), 1u);
            player->Aim.ForceStop();
            // With the 1.5 seconds above this is more than an arrow's 10, so the next round counts
            // from 0.
            application.Run(10); // the arrow vanishes
        }
}

TEST_F(RangedTest, AShotOpensNothingThatStandsBesideTheArcher)
{
    const auto isOpen = [] { return Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::InventoryLoot); };
    // The view and what he can reach are worked out in a different order in the two rounds: aim
    // first, or box first.
    for (const bool isDrawn : {true, false}) // before the box is in view
    {
        SCOPED_TRACE(isDrawn);
        if (isDrawn)
            Click(MouseButton::Right);
        application.Run(1);
        const auto box = AddObjects(R"([{"template": "items_box_wooden_small"}])")[0];
        box->GetTransform().SetPosition(InView(1.2f));
        application.Run(0.2);
        if (!isDrawn)
            Click(MouseButton::Right);
        application.Run(1);
        for (int i = 0; i < 2; ++i) // the second click comes too early for a shot
        {
            // The first click fires; the second, 0.2 seconds later, adds no arrow and mustn't fall
            // through to the box either.
            Click(MouseButton::Left);
            application.Run(0.2);
            EXPECT_EQ(Arrows(), 1u);
            EXPECT_FALSE(isOpen());
        }
        Tap(Key::E); // also closes it
        application.Run(0.5);
        // The key does open it, so the box was within reach and the clicks were kept from it.
        EXPECT_TRUE(isOpen());
        Tap(Key::E);
        Click(MouseButton::Right);
        DestroyNow(box);
        application.Run(10); // the arrow vanishes
    }
}

TEST_F(RangedTest, WhoeverHasACreatureInTheMiddleOfTheViewShootsAcrossHisOwnThings)
{
    for (const char* const thing : {"items_box_wooden_large", "CampFire"})
        for (const float distance : {5.0f, 9.0f, 14.0f})
        {
            SCOPED_TRACE(testing::Message() << thing << ", at " << distance << " metres");
            const auto own = AddObjects(R"([{"template": ")" + std::string(thing) + R"("}])").front();
            // Takes the point 1.3 metres out in the view and drops it to the ground, so that his
            // own thing stands close in front of him.
            own->GetTransform().SetPosition(InView(1.3f) * Vector3(1, 0, 1));
            const auto wolf = AddObjects(R"([{"template": "animal_wolf"}])").front();
            wolf->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
            wolf->GetTransform().SetPosition({0, 0, distance});
            application.Run(0.2);
            // Makes sure that the thing is one he could use at this moment; otherwise the shot
            // would prove nothing.
            EXPECT_TRUE(player->RaycastData.Value()) << "he could use it";
            const auto health = wolf->GetComponent<IHealth>();
            Click(MouseButton::Right);
            for (int i = 0; i < 20; ++i)
            {
                const Vector3 seen =
                    Camera::Main()->WorldToViewport(wolf->GetComponent<Collider>()->GetBounds().center);
                // Turns the view by a part of the remaining error, twenty times over. Picture
                // heights grow upwards but mouse movement downwards, so y is reversed: a wolf seen
                // at (0.6, 0.4) gives a move of (20, 20), right and down. These two seconds also
                // draw the bow.
                Look(Vector2(seen.x - 0.5f, 0.5f - seen.y) * 200.0f);
            }
            Click(MouseButton::Left);
            application.Run(0.7);
            EXPECT_LT(health->Health(), health->HealthMax());
            Click(MouseButton::Right);
            DestroyNow(own);
            DestroyNow(wolf);
            application.Run(0.5);
        }
}

TEST_F(RangedTest, AnAimingPlayerTurnsWithTheViewAndKeepsItAfterwards)
{
    const auto view = [] { return Camera::Main()->GetTransform().EulerAngles(); };
    Click(MouseButton::Right);
    application.Run(1);
    const float before = view().y;
    Look({200, 0});
    const float heading = view().y;
    EXPECT_GT(Math::DeltaAngle(before, heading), 20);
    // His body is turned to where the camera looks, not just the camera.
    EXPECT_NEAR(Math::DeltaAngle(player->GetTransform().EulerAngles().y, heading), 0, 0.1f);
    for (const auto& [way, pitch] : {std::pair{-500.0f, -60.0f}, {500.0f, 60.0f}})
    {
        // Twice, because the second round has to cross the full 120 degrees from -60 to 60. What
        // is left over is cut off at the limit.
        Look({0, way});
        Look({0, way});
        // Angles come as 0 to 360, so the difference from 0 turns 300 into -60.
        EXPECT_NEAR(Math::DeltaAngle(0, view().x), pitch, 0.5f);
    }
    Click(MouseButton::Right);
    application.Run(1);
    EXPECT_NEAR(Math::DeltaAngle(view().y, heading), 0, 3);
}

TEST_F(RangedTest, ACutsceneEndsTheAimAndLeavesTheViewAsItWas)
{
    const auto heading = [] { return Camera::Main()->GetTransform().EulerAngles().y; };
    Click(MouseButton::Right);
    application.Run(1);
    // Turned away from the start, so that a view merely reset to its first heading would fail.
    Look({200, 0});
    const float before = heading();
    const auto film = Find<Game::Models::CinematicModel>();
    film->StartCinematic();
    application.Run(1);
    EXPECT_FALSE(player->Aim.Active()) << "its ring would stand in the picture";
    film->EndCinematic();
    application.Run(1);
    // Three degrees are allowed for the change between the two cameras.
    EXPECT_NEAR(Math::DeltaAngle(heading(), before), 0, 3);
}

TEST_F(RangedTest, AWallRightBeforeThePlayerDoesNotBendTheViewOfWhoeverAims)
{
    // As a signed angle: a view slightly upwards reads -5 and not 355, so the two can be compared.
    const auto pitch = [] { return Math::DeltaAngle(0, Camera::Main()->GetTransform().EulerAngles().x); };
    for (const float ahead : {0.6f, -1.2f}) // the one at his back brings the camera closer
    {
        const auto wall = AddObjects(R"([{"layer": "Scenery", "BoxCollider": {"size": [6, 4, 0.1]}}])").front();
        // One wall 0.6 metres before his face, the other 1.2 metres behind his back, both there at
        // once.
        wall->GetTransform().SetPosition(Place() + player->GetTransform().Forward() * ahead);
    }
    LookDown(0.45f);
    application.Run(1);
    const float before = pitch();
    Click(MouseButton::Right);
    application.Run(1);
    // Raising the bow may tilt the view a little, but with walls this near it mustn't swing to the
    // sky or the ground.
    EXPECT_NEAR(pitch(), before, 10);
}

TEST_F(RangedTest, AButtonOnTheScreenAimsWhileThereIsABowAndGround)
{
    using namespace Game::Models;
    // Looks the button up anew at each call and gives an empty Ref while none is shown. The cast
    // is to a reference, so a view that is no Component throws here instead of passing as a
    // missing button.
    const auto button = []
    {
        const auto& views = Game::Views::ViewsSystem::Instance()->ActiveViews();
        const auto shown = views.find(ViewConfigID::AimButton);
        return shown == views.end() || shown->second.empty()
                   ? Ref<Component>()
                   : Ref<Component>(&dynamic_cast<Component&>(*shown->second[0]));
    };
    const Ref<PlayerMovementFacade> facade = player->GetComponent<PlayerMovementFacade>();
    input->SetMobileInput(true);
    application.RunFrame();
    Click(button());
    // The facade and the player each keep their own state of the aim, so both are asked whenever
    // it changes.
    EXPECT_TRUE(facade->Aim() && player->Aim.Active());
    EXPECT_EQ(button()->GetComponent<Image>()->Sprite(), "button-on");
    Click(button());
    EXPECT_FALSE(facade->Aim() || player->Aim.Active());

    hotBar->Equp(2);
    // No frame has run: the button goes and comes with the change of item itself.
    EXPECT_FALSE(button());
    hotBar->Equp(1);
    EXPECT_TRUE(button());
    Click(button());
    application.Run(1.5);
    Find<BuildingModeModel>()->SetBuildingActive(true); // whose own buttons are in the same place
    EXPECT_FALSE(button());
    // The button is gone at once, but the aim takes a frame to end.
    application.RunFrame();
    EXPECT_FALSE(facade->Aim() || player->Aim.Active());
    // Made just before the touch, so that what it reads belongs to this tap.
    RefusalReader refusals;
    Touch(WindowEvent::Kind::FingerDown, {800, 500});
    application.Run(0.1);
    Touch(WindowEvent::Kind::FingerUp, {800, 500});
    application.Run(0.5);
    // The bow had been ready before building began, so the tap is stopped by the mode and not by
    // an undrawn bow.
    EXPECT_EQ(Arrows(), 0u);
    EXPECT_EQ(refusals.Last(), "") << "he can't aim here";
    Find<BuildingModeModel>()->SetBuildingActive(false);
    EXPECT_TRUE(button());
    // The bow is still in hand and building is over, so being in water is what takes the button
    // away.
    Find<PlayerMovementModel>()->SetMevementID(PlayerMovementID::Water);
    EXPECT_FALSE(button());
}
