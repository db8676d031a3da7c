/*
 * Ties a controller's step to the frame update: SetProcessing adds or removes Step as a listener
 * of OnUpdate, and Step calls the derived class's Process.
 */
#include "core/controllers/ProcessController.h"

#include "core/update/UpdateModels.h"

using Game::Models::GameUpdateModel;

namespace Core::Controllers
{
ProcessController::ProcessController() = default;
ProcessController::~ProcessController() = default;

void ProcessController::SetProcessing(bool isProcessing)
{
    // A repeated value changes nothing, so Step isn't added twice.
    if (std::exchange(_isProcessing, isProcessing) == isProcessing)
        return;
    if (isProcessing)
        _gameUpdateModel->OnUpdate.Add(this, &ProcessController::Step);
    else
        _gameUpdateModel.Remove(&GameUpdateModel::OnUpdate, this, &ProcessController::Step);
}

void ProcessController::Step()
{
    if (_isProcessing) // it may have been switched off earlier in this frame
        Process();
}
} // namespace Core::Controllers
