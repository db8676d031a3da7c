#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"

namespace Game::Models
{
class GameUpdateModel;
}

namespace Core::Controllers
{
// A controller with a step that runs in each frame while it is switched on.
class ProcessController : public Controller
{
protected:
    ProcessController();
    ~ProcessController() override;
    virtual void Process() = 0;
    void SetProcessing(bool isProcessing); // from the next frame on
    bool IsProcessing() const { return _isProcessing; }

private:
    void Step();

    Injected<Game::Models::GameUpdateModel> _gameUpdateModel;
    bool _isProcessing = false;
};
} // namespace Core::Controllers
