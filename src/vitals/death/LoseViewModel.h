#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The state behind the screens of death, and the player's choices there.
class LoseViewModel : public Component
{
public:
    // Where the tomb of the last final death stands.
    class Data : public Core::Storage::DataBase
    {
    public:
        Vector3 PivotPosition, PivotForward, PivotUp, PivotRigth;
        bool HasTomb = false; // the player's things have been moved into it
        void Describe(Fields& fields) override;
    };
    class ResurrectData : public Core::Storage::DataBase
    {
    public:
        int ResurrectWatchCount = 0;   // resurrections paid with an advert
        bool ShouldCreateTomb = false; // from a death until it is undone or final
        void Describe(Fields& fields) override;
    };
    class TutorialResurrectData : public Core::Storage::DataBase
    {
    public:
        bool HasResurrected = false;
        void Describe(Fields& fields) override;
    };

    Event<> OnPlayAgain;
    Event<> OnEndResurrectTime;
    Event<> OnRessurect;
    void PlayAgain() { OnPlayAgain(); }
    void EndResurrectTime() { OnEndResurrectTime(); }
    void RessurectAction() { OnRessurect(); }

    const Data& Pivot() const { return *_data; }
    void SetPivot(const Transform& place, bool hasTomb);
    // True from the final death to the next life. The player's things are then in the tomb, and will be removed.
    bool IsBuried() const;

    int ResurrectWatchCount() const { return _resurrectData->ResurrectWatchCount; }
    void UpdateResurrectWatchCount(); // adds one
    bool ShouldCreateTomb() const { return _resurrectData->ShouldCreateTomb; }
    void SetShouldCreateTomb() { WriteShouldCreateTomb(true); }
    void ResetShouldCreateTomb() { WriteShouldCreateTomb(false); }

    // Whether the player has come back from a death in the tutorial. That happens only once.
    bool HasTutorialResurrected() const { return _tutorialResurrectData->HasResurrected; }
    void TutorialResurrect();

    float ResurrectTimeWait = 10;          // seconds to choose a resurrection
    int WatchCountToResurrectGold = 3;     // after so many adverts, only coins are accepted
    Vector3 CameraTombOffset{0, 3, -4};    // of the camera, along the tomb's axes
    Vector3 CameraPivotOffset{0, 0.5f, 0}; // of the point the camera looks at, along the world's axes

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void WriteShouldCreateTomb(bool value);

    std::shared_ptr<Data> _data = Share<Data>();
    std::shared_ptr<ResurrectData> _resurrectData = Share<ResurrectData>();
    std::shared_ptr<TutorialResurrectData> _tutorialResurrectData = Share<TutorialResurrectData>();
};

// Asks for a new life. For other screens of death.
class LoseMainViewModel : public Component
{
public:
    Event<> OnPlayAgain;
    void PlayAgain() { OnPlayAgain(); }
};
} // namespace Game::Models
