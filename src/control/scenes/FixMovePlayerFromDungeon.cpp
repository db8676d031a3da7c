/*
 * Corrects the active scene of a save a single time, with a stored flag to tell that it has been
 * done. The controller does its work in Enable: it reads the flag, changes the scene and the
 * player's state if needed, and then sets the flag.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"

namespace Game::Models
{
// Holds the flag that keeps the correction from running again.
class FixMovePlayerFromDungeonModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool _fixApplied = false;
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("_fixApplied", _fixApplied);
        }
    };

    bool FixApplied() const { return _data->_fixApplied; }
    void SetFixApplied()
    {
        // The change is made inside WriteData, not directly on the field.
        _data->WriteData([this] { _data->_fixApplied = true; });
    }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    std::shared_ptr<Data> _data = Share<Data>();
};
REGISTER_TYPE(FixMovePlayerFromDungeonModel, Order::Model)
REGISTER_TYPE_AS("FixMovePlayerFromDungeonModel.Data", FixMovePlayerFromDungeonModel::Data)
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Once in each save, moves a player who was saved in another scene to the island.
class FixMovePlayerFromDungeonController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _fixMovePlayerFromDungeonModel->Init();
        if (_fixMovePlayerFromDungeonModel->FixApplied())
            return;
        _playerScenesModel->Init();
        if (!_playerScenesModel->PlayerIsOnMainLocation())
        {
            // The scene's name is read when loading begins, and setting the scene raises no event,
            // so this must come before PlayerScenesController loads it.
            _playerScenesModel->SetActiveEnvironmentSceneID(_playerScenesModel->DefaultSceneID());
            _playerEventHandler->Init(true);
        }
        // Set even if the player was on the main location already, so that a later stay in another
        // scene isn't undone. It comes last: if a step above throws, the flag stays unset and the
        // next Enable tries again.
        _fixMovePlayerFromDungeonModel->SetFixApplied();
    }

private:
    Injected<FixMovePlayerFromDungeonModel> _fixMovePlayerFromDungeonModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(FixMovePlayerFromDungeonController)
} // namespace Game::Controllers
