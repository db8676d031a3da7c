/*
 * Keeps a preview of the placeable item in hand and puts the piece down on request. Events of the
 * hot bar, movement, building mode and death lead to UpdatePreviewVisible, which decides whether a
 * preview is due and makes or removes it. While one exists, the frame update has the helpers look
 * for snaps and then manage it, in that order. Placing runs through the hub: Try_Place decides,
 * and Place acts on what the last update worked out.
 */
#include "base/placement/PlayerBuilder.h"

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/placement/PlacementModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/ResourceIDs.h"
#include "core/ModelsSystem.h"
#include "core/providers/ResourceProviders.h"
#include "core/update/UpdateModels.h"
#include "engine/audio/AudioSource.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game::Models;

namespace Sundrift::Building
{
REGISTER_TYPE(PlayerBuilder)

void PlayerBuilder::OnEnable()
{
    Listen(Core::Model<GameUpdateModel>()->OnUpdate, &PlayerBuilder::OnUpdate);
    // These can change what CanPutDown, IsDead or HeldPlaceable answer, so they share one handler
    // that asks again from the start.
    for (Event<>* const event :
         {&Core::Model<HotBarModel>()->OnChangeEquipItem, &Core::Model<PlayerMovementModel>()->OnChangeMovementID,
          &Core::Model<BuildingModeModel>()->BuildingEnabled, &Core::Model<BuildingModeModel>()->BuildingDisabled,
          &Core::Model<PlayerHealthModel>()->OnDeath, &Core::Model<PlayerDeathModel>()->OnRevival,
          &Core::Model<PlayerDeathModel>()->OnRevivalPrelim})
        Listen(*event, &PlayerBuilder::UpdatePreviewVisible);
    Player()->RotateObject.SetTryer(this, &PlayerBuilder::Try_RotateObject);
}

void PlayerBuilder::Start()
{
    m_BuildingHelpers.Initialize(GetTransform());
    Player()->PlaceObject.SetTryer(this, &PlayerBuilder::Try_Place);
    Player()->PlaceObject.AddListener(this, &PlayerBuilder::Place);
    UpdatePreviewVisible(); // the game may begin with something placeable in hand
}

void PlayerBuilder::UpdatePreviewVisible()
{
    if (Core::Model<ReplaceBuildingModel>()->BuildingReplaceActive())
        return; // the preview shows the piece that is being moved
    const bool isReady = CanPutDown() && !Core::Model<PlayerHealthModel>()->IsDead();
    const Ref<const Game::ItemData> item = isReady ? HeldPlaceable(*Core::Model<HotBarModel>()) : nullptr;
    // Several of the events leave the item as it was; its preview then stays instead of being
    // spawned again.
    if (item && IsPreviewExists() && item->Id == ItemIdCurrent)
        return;
    HidePreview();
    if (item)
        ShowPreview(*item);
}

void PlayerBuilder::ShowPreview(const Game::ItemData& item)
{
    const Game::ItemProperty::Value* const placeable = item.GetProperty(Game::ItemProperty::Name::IsPlaceable);
    if (!placeable || placeable->PrefabID == PrefabID::None)
        return;
    const Ref<GameObject> prefab = Core::Model<Game::Providers::PrefabsProvider>()->Item(placeable->PrefabID);
    if (!prefab)
        return;
    m_BuildingHelpers.SpawnPreview(prefab);
    // Set once a preview has really been spawned, as UpdatePreviewVisible compares with it to see
    // whether the right one is shown.
    ItemIdCurrent = item.Id;
    m_BuildingHelpers.LookForSnaps(); // a click in the same frame must not put it down where it was made
    m_BuildingHelpers.ManagePreview();
}

void PlayerBuilder::HidePreview()
{
    m_BuildingHelpers.ClearPreview();
    ItemIdCurrent = -1;
}

void PlayerBuilder::OnUpdate()
{
    // The flag flips at the first update without a house, so the tag is set once; with a house it
    // stays unused.
    if (!house && !std::exchange(changePlayerTag, true))
        GetGameObject().SetTag("Target");
    // Cleared before the early return, or a socket found in an earlier frame would still count
    // after the preview is gone.
    m_BuildingHelpers.HasSocket = false;
    if (!IsPreviewExists())
        return;
    m_BuildingHelpers.LookForSnaps();
    m_BuildingHelpers.ManagePreview();
}

bool PlayerBuilder::Try_Place()
{
    // The hand is checked as well, because the preview may belong to a piece that is being moved.
    return IsPreviewExists() && HeldPlaceable(*Core::Model<HotBarModel>()) && CanPlace();
}

void PlayerBuilder::Place()
{
    m_BuildingHelpers.PlacePiece(*Core::Model<Game::WorldObjectCreator>());
    // The sound is taken from the preview piece, so it must still exist after PlacePiece.
    PreviewPiece()->BuildAudio().Play(ItemSelectionMethod::RandomlyButExcludeLast, m_AudioSource);
}

bool PlayerBuilder::Try_RotateObject(float angle)
{
    if (Player()->ViewLocked.Is(true) || !IsPreviewExists())
        return false;
    m_BuildingHelpers.RotationOffset = angle;
    return true;
}

void PlayerBuilder::Describe(Fields& fields)
{
    fields("m_BuildingHelpers", m_BuildingHelpers);
    fields("m_AudioSource", m_AudioSource);
    fields("house", house);
}
} // namespace Sundrift::Building
