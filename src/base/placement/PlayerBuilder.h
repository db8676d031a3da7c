#pragma once

#include "base/placement/BuildingHelpers.h"
#include "control/player/PlayerEventHandler.h"

class AudioSource;
namespace Game
{
class ItemData;
}

namespace Sundrift::Building
{
// On the player. Shows a preview of the equipped item if it has the property "Is Placeable". It answers the hub's
// PlaceObject and RotateObject; the code that takes the item from the player listens to PlaceObject after it.
class PlayerBuilder : public PlayerBehaviour
{
public:
    bool CanPlace() const { return m_BuildingHelpers.PlacementAllowed(); }
    LocalizationKeyID WhyNot() const { return m_BuildingHelpers.Refusal; } // the text that says why the preview is red
    bool Try_Place();
    void Place();
    bool Try_RotateObject(float angle); // the whole turn, not a step

    // Also for an item that isn't equipped: a piece that is being moved.
    void ShowPreview(const Game::ItemData& item);
    void HidePreview();
    void UpdatePreviewVisible();
    bool IsPreviewExists() const { return m_BuildingHelpers.IsPreviewExists(); }
    const Ref<BuildingPiece>& PreviewPiece() const { return m_BuildingHelpers.CurrentPreviewPiece; }

    void OnEnable() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();

    BuildingHelpers m_BuildingHelpers;
    Ref<AudioSource> m_AudioSource;
    int ItemIdCurrent = -1;
    Ref<GameObject> house;
    bool changePlayerTag = false;
};
} // namespace Sundrift::Building
