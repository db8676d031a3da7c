/*
 * Tests building parts in small scenes that come from the fixture or from JSON: stability,
 * sockets, the switching of colliders, previews and areas. A test sets up a part, changes
 * something on it or around it, and then asks the part, its socket or the shared BuildManager
 * again. AddObjects returns the objects in the order of the JSON roots, so the tests pick them by
 * index and a new root must go in at the right place.
 */
#include "base/building/ConstructionTest.h"
#include "base/placement/BuildingHolder.h"
#include "base/placement/BuildingPiece.h"
#include "engine/render/Light.h"

using namespace Sundrift::Building;

TEST_F(ConstructionTest, PiecesThatAreJoinedTakeUpTheirSocketAndRestOnTheGround)
{
    const auto objects = AddObjects(R"([
        {"name": "Post", "position": [10, 0, 10], "BoxCollider": {},
         "BuildingPiece": {"m_CheckStability": true, "m_StabilityCheckMask": ["Terrain"],
                           "m_StabilityBox": {"size": [1, 1, 1]}},
         "children": [{"name": "Top", "Socket": {"m_PieceOffsets": [{"m_Piece": "Beam"}]}}]},
        {"name": "Beam", "position": [10, 5, 10],
         "BuildingPiece": {"m_PieceName": "Beam", "m_NeededSpace": "Roof", "m_SpacesToOccupy": "Roof",
                           "m_CheckStability": true, "m_StabilityCheckMask": ["Terrain"],
                           "m_StabilityBox": {"size": [1, 1, 1]}}},
        {"name": "House", "BuildingHolder": {}}
    ])");
    const auto post = objects[0]->GetComponent<BuildingPiece>(), beam = objects[1]->GetComponent<BuildingPiece>();
    const auto top = objects[0]->GetComponentInChildren<Socket>();
    const auto house = objects[2]->GetComponent<BuildingHolder>();
    application.RunFrame();
    // Both pieces have the same stability box of size 1. The post stands at height 0 and touches
    // the ground with it, the beam hangs at height 5 and does not.
    EXPECT_TRUE(post->IsStable());
    EXPECT_FALSE(beam->IsStable());
    // From height 1 a reach of 1.5 gets down to -0.5 and so finds the ground. From the beam it
    // ends at 5 - 1.5 = 3.5, still in the air.
    EXPECT_TRUE((StabilityPoint{.m_Position = {0, 1, 0}, .m_Distance = 1.5f}).IsStable(*post, Layers::Visible));
    EXPECT_FALSE((StabilityPoint{.m_Distance = 1.5f}).IsStable(*beam, Layers::Visible));

    EXPECT_TRUE(top->SupportsPiece(*beam));
    // The post joins without a socket. It has to come first, because the beam is attached to the
    // post's socket and takes the post as what it is attached on.
    house->AddPiece(post, {});
    house->AddPiece(beam, top);
    // The beam now fills the Roof space of the socket, so a second piece with the same need would
    // be refused until RemovePiece frees it.
    EXPECT_FALSE(top->SupportsPiece(*beam));
    EXPECT_EQ(beam->AttachedOn, post);
    EXPECT_EQ(beam->Building, house);
    house->RemovePiece(beam, top);
    EXPECT_TRUE(top->SupportsPiece(*beam));
    EXPECT_EQ(house->Pieces().size(), 1u);
}

TEST_F(ConstructionTest, APartSwitchesItsCollidersTriggersAndSockets)
{
    const Part part = Stand("foundation_square", {0, 0, 10});
    auto& trigger = part->GetGameObject().AddComponent<BoxCollider>();
    trigger.SetTrigger(true);
    const auto solid = part->GetGameObject().GetComponentInChildren<BoxCollider>(true);
    // Gives the solid collider, the trigger and the first socket in this order. The socket's flag
    // is inverted, so true means switched on for all three.
    const auto on = [&] {
        return std::vector{solid->IsEnabled(), trigger.IsEnabled(), !part->Sockets().at(0)->IsDisabled};
    };
    // Each switch may touch its own kind alone: turning off the colliders leaves the trigger on,
    // although that is a BoxCollider too.
    part->DisableAllColliders();
    EXPECT_EQ(on(), (std::vector{false, true, true}));
    part->EnableAllColliders();
    // Checked together with the line before it: the solid collider has to be back while the
    // trigger is off.
    part->DisableAllTriggers();
    EXPECT_EQ(on(), (std::vector{true, false, true}));
    part->ActiveAllTriggers();
    part->DisableAllSockets();
    EXPECT_EQ(on(), (std::vector{true, true, false}));
    part->EnableAllSockets();
    EXPECT_EQ(on(), (std::vector{true, true, true}));
    EXPECT_FALSE(part->HasGroup());
}

TEST_F(ConstructionTest, APreviewHidesWhatIsOnItsListsThoughSomeOfThatIsGone)
{
    const auto part = AddObjects(R"([{"PartBehaviour": {"AdvancedFeatures": true, "UseAppearances": true,
            "PreviewDisableObjects": ["./Gone", "./Sign"], "PreviewDisableBehaviours": ["./Gone", "./Lamp"],
            "PreviewDisableColliders": ["./Gone", "./Fence"], "Appearances": ["./Old", "./New", "./Gone"]},
        "children": [
            {"name": "Gone", "BoxCollider": {}}, {"name": "Sign"}, {"name": "Lamp", "Light": {}},
            {"name": "Fence", "BoxCollider": {}}, {"name": "Old"}, {"name": "New"}]}])")
                          .front()
                          ->GetComponent<PartBehaviour>();
    const Ref<Transform> place = part->GetTransform();
    // Destroyed after the part has resolved its lists, so each list keeps an entry whose object no
    // longer exists. ChangeState and ChangeAppearance have to pass over it and still handle the
    // entries that follow.
    DestroyNow(place->Find("Gone")->GetGameObject());
    // Queue comes first and hides the listed things; Placed then has to bring them back, which
    // would prove nothing in the opposite order.
    for (const auto state : {Framewright::Runtimes::StateType::Queue, Framewright::Runtimes::StateType::Placed})
    {
        part->ChangeState(state);
        const bool isPlaced = state == Framewright::Runtimes::StateType::Placed;
        EXPECT_EQ(part->CurrentState, state);
        EXPECT_EQ(place->Find("Sign")->GetGameObject().IsActiveSelf(), isPlaced);
        EXPECT_EQ(place->Find("Lamp")->GetComponent<Light>()->IsEnabled(), isPlaced);
        EXPECT_EQ(place->Find("Fence")->GetComponent<Collider>()->IsEnabled(), isPlaced);
    }
    // The number is an index into Appearances: 1 is New, so Old at 0 is switched off, and the
    // missing entry at 2 must do no harm.
    part->ChangeAppearance(1);
    EXPECT_FALSE(place->Find("Old")->GetGameObject().IsActiveSelf());
    EXPECT_TRUE(place->Find("New")->GetGameObject().IsActiveSelf());
}

TEST_F(ConstructionTest, MarkedGroundCarriesPartsWhereOtherThingsThanTerrainDo)
{
    const Part part = Stand("foundation_square", {0, 5, 10});
    part->UseConditionalPhysics = true;
    part->CustomDetections = {{{}, {1, 1, 1}, {Framewright::Runtimes::SurfaceType::SurfaceAndTerrain}}};
    AddObjects(R"([{"position": [0, 4.5, 10], "layer": "Scenery", "SurfaceMarker": {}, "BoxCollider": {}}])");
    // The box below carries a SurfaceMarker and is not on a terrain layer, so Terrain is the one
    // mode in which it may not hold the part. The mode is compared by name, so a newly added mode
    // would be expected to accept the box.
    for (const auto& [value, mode] : NamesOf(Framewright::Runtimes::SupportType()))
    {
        BuildManager::Instance()->BuildingSupport = static_cast<Framewright::Runtimes::SupportType>(value);
        EXPECT_EQ(part->CheckStability(), mode != "Terrain") << mode;
    }
}

TEST_F(ConstructionTest, ASmoothPreviewBeginsAtTheAim)
{
    struct Reader : JsonReader
    {
        explicit Reader(JsonValue node) : JsonReader(node, Unknown::Ignore) {}
        void Report(const std::string& where, const std::string& what) override { ADD_FAILURE() << where << what; }
    };
    const JsonDocument smooth(R"({"PreviewMovementType": "Smooth"})");
    Reader reader(smooth.Root());
    Aim("foundation_square", {40, 0.05f, 40}, 0);
    Find<Vantor3D::CameraSettings>()->Current()->y.value = 0.8f; // down
    application.Run(1);
    // Taken before the smooth setting is read in, so it is the place that the smooth preview has
    // to reach.
    const Vector3 aimed = Preview();
    Builder()->Describe(reader);
    Choose("foundation_square");
    application.RunFrame();
    // One frame after the choice the preview must already be near its goal. Had it started at the
    // world's origin, it would be about 56 away from an aim at (40, 40).
    EXPECT_LT(Math::Distance(Preview(), aimed), 1);
    application.Run(3);
    EXPECT_LT(Math::Distance(Preview(), aimed), 0.1f);
}

TEST_F(ConstructionTest, AnAreaForbidsPartsThatAreNotOnItsList)
{
    const Part part = Stand("foundation_square", {0, 0, 10});
    // CheckAreas returns true when an area forbids the part, so false means that nothing objects.
    EXPECT_FALSE(part->CheckAreas());
    const auto area = AddObjects(R"([{"name": "Market", "position": [0, 0, 12],
        "AreaBehaviour": {"Radius": 4, "AllowPlacement": false}}])")
                          .front();
    // The part is 2 away from the middle of the area, well within its radius of 4.
    EXPECT_TRUE(part->CheckAreas());
    // These points are 3 and 5 away from the middle, one on each side of the radius.
    EXPECT_TRUE(BuildManager::Instance()->GetNearestArea({3, 0, 12}));
    EXPECT_FALSE(BuildManager::Instance()->GetNearestArea({5, 0, 12}));
    area->SetActive(false);
    EXPECT_FALSE(part->CheckAreas());
}
