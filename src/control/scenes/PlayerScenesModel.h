#pragma once

#include "core/ids/EnvironmentSceneID.h"
#include "persistence/InitableModel.h"

namespace Game::Providers
{
class EnvironmentTransition;
}

namespace Game::Models
{
// The environment scene in which the player is, and the moves from one to another:
//     scenes->TransitionToEnvironment(EnvironmentSceneID::Church, place);
// A move is saved at once, so a game that ends on the way goes on at the destination.
class PlayerScenesModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        EnvironmentSceneID ActiveEnvironmentSceneID = EnvironmentSceneID::MainIsland;
        int DestinationIndex = 0; // of the place of arrival
        bool HasDestinationIndex = false;
        bool SceneTransition = false; // the player is on the way

        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
        void SetSceneID(EnvironmentSceneID id);
        void SetDestinationIndex(int index);
        void SetHasDestinationIndex(bool has);
        void SetSceneTransition(bool isOnTheWay);
    };

    Event<> OnPreEnvironmentChange; // a move begins; the old scene is still the active one
    Event<> OnEnvironmentChange;    // the new scene is set, the old one is about to go
    Event<> OnPreEnvironmentLoaded; // the new scene is there, just before OnEnvironmentLoaded
    Event<> OnEnvironmentLoaded;

    // Whether this scene can be entered now: it exists, and no other is being loaded.
    bool CanGoTo(EnvironmentSceneID id) const;
    // Move the player to a place of that scene, or to its first point. They do nothing if the scene can't be entered.
    void TransitionToEnvironment(EnvironmentSceneID id, Ref<Providers::EnvironmentTransition> destinationPlace);
    void TransitionToEnvironment(EnvironmentSceneID id, bool moveToDefaultEnvironmentPoint);
    // Ends a move. The controller that carries it out calls this.
    void EnvironmentLoaded();

    // Setting the scene only decides what is loaded next; it raises no event.
    EnvironmentSceneID ActiveEnvironmentSceneID() const { return _data->ActiveEnvironmentSceneID; }
    void SetActiveEnvironmentSceneID(EnvironmentSceneID id) { _data->SetSceneID(id); }
    EnvironmentSceneID DefaultSceneID() const { return _defaultSceneID; }
    bool PlayerOnLocation(EnvironmentSceneID location) const { return location == ActiveEnvironmentSceneID(); }
    bool PlayerIsOnMainLocation() const { return PlayerOnLocation(_defaultSceneID); }
    bool SceneLoading() const { return _sceneLoading; } // from the start, or a change, until all is there
    // True until the ground around the player is loaded, and what was built on it: the figure has nothing to stand on.
    bool IsPlayerHeld() const;

    const Ref<Providers::EnvironmentTransition>& DestinationPlace() const { return _destinationPlace; }
    void ClearDestination() { _destinationPlace = nullptr; }
    int ActiveTransitionIndex() const { return _data->DestinationIndex; }
    bool HasDestinationIndex() const { return _data->HasDestinationIndex; }
    bool SceneTransition() const { return _data->SceneTransition; }

    bool MoveToDefaultTransitionPoint = false;
    bool HoldsPlayer = false;   // things that were built and may carry the player aren't loaded yet
    bool LoadedAnyZone = false; // in this run of the game
    bool WaitForChunksOnLoad = true;
    bool PauseGameOnLocationLoadStarted = true;
    float PauseTimeAfterSceneLoaded = 0; // real seconds before the game goes on

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    EnvironmentSceneID _defaultSceneID = EnvironmentSceneID::ZuzadosIslandScene;
    Ref<Providers::EnvironmentTransition> _destinationPlace;
    bool _sceneLoading = true;
};
} // namespace Game::Models
