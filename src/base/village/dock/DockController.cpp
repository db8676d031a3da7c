/*
 * Shows the dock's site in the state that the dock model holds: ghost, upgrade preview or finished
 * dock. Each frame it checks whether the ghost's sockets are filled; when they are, it starts the
 * cinematic and asks the upgrade model to go on. The completed upgrade withdraws the request to
 * build. The finished dock itself comes by another path, through the model's built event, and
 * clears away the player's parts.
 */
#include "base/framework/PartBehaviour.h"
#include "base/framework/SocketBehaviour.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "core/ModelsSystem.h"
#include "story/tutorial/TutorialModel.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
using Framewright::Runtimes::PartBehaviour;
using Framewright::Runtimes::SocketBehaviour;

// The place of the dock. While it is needed, a ghost of it shows where parts belong; once all are there, the ship's
// upgrade is asked for. The finished dock takes their place.
class DockController : public Component
{
public:
    void BuildDock()
    {
        // A dock that stands already is left alone, so a second call raises no second event.
        if (!Dock().DockBuilded())
            Dock().BuildDock();
    }

    void OnEnable() override
    {
        Models::ConstructionDockModel& dock = Dock();
        Models::ShelterUpgradeModel& upgrade = Upgrade();
        // Comes before the saved flag is read below.
        dock.Init();
        Listen(dock.NeedBuildDocChanged, &DockController::ShowGhost);
        Listen(dock.OnDockBuilded, &DockController::ShowDock);
        Listen(upgrade.OnGetShowUpgradeChanged, &DockController::ShowUpgradeProcess);
        // The listener hears only later changes, so a request made earlier is picked up here.
        if (dock.NeedBuildDock())
            ShowGhost(true);
        // A built dock is shown directly. If the tutorial is over, building it now reaches
        // ShowDock through the listener added above, which therefore has to come first; otherwise
        // the end of the tutorial builds it.
        if (dock.DockBuilded())
            ShowDock();
        else if (Core::Model<Models::TutorialModel>()->IsComplete())
            dock.BuildDock();
        else
            Listen(Core::Model<Models::TutorialModel>()->OnComplete, &DockController::BuildDock);
        ShowUpgradeProcess(upgrade.ShowUpgrade());
    }

    void Update() override
    {
        if (!_needBuildDoc || !std::ranges::all_of(_partBehaviour->Sockets(), IsOccupied))
            return;
        // Also clears the flag that the check above reads, so the upgrade is asked for once and
        // not again in the next frame.
        ShowGhost(false);
        _dockConstructedCinematic->SetActive(true);
        // Set before the request, as the completion handler ignores any completion while this is
        // false.
        _isUpgrading = true;
        Listen(Upgrade().OnCompleteUpgrade, &DockController::OnCompleteUpgrade); // the request may complete it at once
        Upgrade().PreCompleateUpgrade();
    }

    void Describe(Fields& fields) override
    {
        fields("_partBehaviour", _partBehaviour);
        fields("_ghostPreview", _ghostPreview);
        fields("_dockObject", _dockObject);
        fields("_upgradeProcessPreview", _upgradeProcessPreview);
        fields("_dockConstructedCinematic", _dockConstructedCinematic);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("BuildDock", &DockController::BuildDock);
    }

private:
    static Models::ConstructionDockModel& Dock() { return *Core::Model<Models::ConstructionDockModel>(); }
    static Models::ShelterUpgradeModel& Upgrade() { return *Core::Model<Models::ShelterUpgradeModel>(); }
    static bool IsOccupied(const Ref<SocketBehaviour>& socket)
    {
        // The part of the first offset serves as the sample for the check. A socket without
        // offsets counts as free and so holds back the completion; the test for empty also has to
        // precede front().
        return !socket->PartOffsets().empty() && socket->CheckOccupancy(*socket->PartOffsets().front().Part);
    }

    void ShowGhost(bool isNeeded)
    {
        _ghostPreview->SetActive(isNeeded);
        _needBuildDoc = isNeeded;
    }
    void ShowUpgradeProcess(bool isShown) { _upgradeProcessPreview->SetActive(isShown); }

    void OnCompleteUpgrade()
    {
        // Resetting the flag in the same step lets one request answer one completion; upgrades
        // completed for other reasons leave the dock alone.
        if (std::exchange(_isUpgrading, false))
            Dock().SetNeedBuildDock(false);
    }

    void ShowDock()
    {
        // Walks over a copy of each socket's list, since destroying a part may change the
        // original.
        for (const Ref<SocketBehaviour>& socket : _partBehaviour->Sockets())
            for (const Ref<PartBehaviour>& part : std::vector(socket->BusySpaces()))
            {
                if (!part || !part->GetGameObject().GetScene())
                    continue;
                // Deleted while the component still exists, before its object is destroyed.
                if (const auto worldObject = part->GetComponent<WorldObjectModel>())
                    worldObject->Delete();
                Destroy(part->GetGameObject());
            }
        ShowGhost(false);
        _dockObject->SetActive(true);
    }

    Ref<PartBehaviour> _partBehaviour; // the ghost's; its sockets take the player's parts
    Ref<GameObject> _ghostPreview;
    Ref<GameObject> _dockObject;
    Ref<GameObject> _upgradeProcessPreview;
    Ref<GameObject> _dockConstructedCinematic;
    // Follows the visibility of the ghost and lets the check in Update run.
    bool _needBuildDoc = false;
    bool _isUpgrading = false;
};
REGISTER_TYPE(DockController)
} // namespace Game
