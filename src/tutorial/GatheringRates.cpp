/*
 * Sets how much the tutorial's wood and rock blows yield for as long as the two controllers here
 * are enabled. On Enable the shared base class asks its subclass for a tool purpose and a factor
 * and hands both to ResourcesExtractionModel; on Disable it removes the modifier for that purpose.
 * The factors come from TutorialResourcesModel, so the numbers are kept in one place and the
 * subclasses only choose between them.
 */
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/scene/Component.h"
#include "world/mineables/ResourcesExtractionModel.h"

namespace Game::Models
{
// Factors for the amount that each blow gives while the tutorial speeds up gathering.
class TutorialResourcesModel : public Component
{
public:
    int WoodExtractionModifier() const { return _woodExtractionModifier; }
    int RocksExtractionModifier() const { return _rocksExtractionModifier; }
    void Describe(Fields& fields) override
    {
        fields("woodExtractionModifier", _woodExtractionModifier);
        fields("rocksExtractionModifier", _rocksExtractionModifier);
    }

private:
    int _woodExtractionModifier = 5;
    int _rocksExtractionModifier = 10;
};
REGISTER_TYPE(TutorialResourcesModel, Order::Model)
} // namespace Game::Models

namespace Game::Controllers
{
using Sundrift::ToolPurpose;

class ResourcesExtractionController : public Core::Controllers::Controller
{
public:
    void Enable() override { _model->SetModifier(Purpose(), Modifier()); }
    void Disable() override { _model->RemoveModifier(Purpose()); }

protected:
    // Must give the same answer in Enable and in Disable, or the modifier that was set would stay
    // behind.
    virtual ToolPurpose Purpose() const = 0;
    // Read at each Enable. With the default settings it is 5 for CutWood and 10 for BreakRocks.
    virtual int Modifier() const = 0;
    Injected<Models::TutorialResourcesModel> _tutorialResourcesModel;

private:
    Injected<Models::ResourcesExtractionModel> _model;
};

class TutorialRocksExtractionController : public ResourcesExtractionController
{
    ToolPurpose Purpose() const override { return ToolPurpose::BreakRocks; }
    int Modifier() const override { return _tutorialResourcesModel->RocksExtractionModifier(); }
};
REGISTER_TYPE(TutorialRocksExtractionController)

class TutorialWoodExtractionController : public ResourcesExtractionController
{
    ToolPurpose Purpose() const override { return ToolPurpose::CutWood; }
    int Modifier() const override { return _tutorialResourcesModel->WoodExtractionModifier(); }
};
REGISTER_TYPE(TutorialWoodExtractionController)
} // namespace Game::Controllers
