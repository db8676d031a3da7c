#include "core/controllers/ControllersModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ControllersStateID.h"

namespace Core::Controllers
{
// Ends the start: it stands last in the list of the StartUp state, and brings the controllers of play.
class StartUpController : public Controller
{
public:
    void Enable() override { _controllersModel->ApplyState(ControllersStateID::Default); }

private:
    Injected<ControllersModel> _controllersModel;
};
REGISTER_TYPE(StartUpController)
} // namespace Core::Controllers
