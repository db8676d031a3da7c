#include "core/controllers/ControllersModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ControllersStateID.h"

namespace Core::Controllers
{
// Ends the start: it is the last in the list of the StartUp state, and asks for the controllers of the running game.
class StartUpController : public Controller
{
public:
    void Enable() override { _controllersModel->ApplyState(ControllersStateID::Default); }

private:
    Injected<ControllersModel> _controllersModel;
};
REGISTER_TYPE(StartUpController)
} // namespace Core::Controllers
