/*
 * Defines the data of each kind of action as a class whose kind is fixed at compile time and whose
 * fields are passed, under their stored names, to a Fields object in Describe. ActionData supplies
 * the kind, and ValueActionData adds one field, which is enough for the kinds declared as aliases.
 * Kinds with several fields have classes of their own. The classes have getters but no setters, so
 * Describe is the one place that hands out their fields for change.
 */
#pragma once

#include "core/ids/Ids.h"
#include "quests/objectives/FieldName.h"
#include "story/objectives/ObjectiveData.h"

NAMED_ENUM(TokenTarget, Tombs)
NAMED_ENUM(OutLineTarget, None, StoneMineables, Coconuts, BlueBarrels, BagPickups, Banana)

namespace Core::Controllers
{
class ModificatorBase;
}

// All kinds of actions that an objective can have.
namespace Game::Objectives::Actions
{
// The static Kind and the virtual ActionID() come from the same template argument, so they can't
// disagree.
template <ActionID id>
class ActionData : public ActionBaseData
{
public:
    static constexpr enum ActionID Kind = id;
    // The word enum is needed because the method hides the type of the same name inside the class.
    enum ActionID ActionID() const override { return id; }
};

// The id keeps kinds apart even if name and T are equal: ShowGhostDock and ShowGhostRoof both
// store a bool as "_show", yet are different types.
template <ActionID id, FieldName name, class T>
class ValueActionData : public ActionData<id>
{
public:
    const T& Value() const { return _value; }
    void Describe(Fields& fields) override
    {
        // An override replaces the base version, so the fields common to all actions must be
        // passed on here.
        ActionBaseData::Describe(fields);
        fields(name.text, _value);
    }

private:
    // The braces make numbers 0 and flags false until Describe fills the field.
    T _value{};
};

using enum ActionID;
using Amount = std::uint16_t;

using RewardGoldActionData = ValueActionData<RewardGold, "_goldReward", Amount>;
using RewardBluePrintsActionData = ValueActionData<BluePrintsReward, "_bluePrintsReward", Amount>;
using ChangeControllersStateActionData =
    ValueActionData<ChangeControllersState, "_controllersStateID", ControllersStateID>;
using ChoiseItemActionData = ValueActionData<ChoiseItem, "_itemName", std::string>;
using ApplyModificatorActionData =
    ValueActionData<ApplyModificator, "_modificator", Ref<Core::Controllers::ModificatorBase>>;
using ShowGhostDockActionData = ValueActionData<ShowGhostDock, "_show", bool>;
using ShowGhostFoundationActionData = ValueActionData<ShowGhostFoundation, "_show", bool>;
using ShowGhostWallsActionData = ValueActionData<ShowGhostWalls, "_show", bool>;
using ShowGhostRoofActionData = ValueActionData<ShowGhostRoof, "_show", bool>;
using ShowGhostDoorActionData = ValueActionData<ShowGhostDoor, "_show", bool>;
using DisableBuildingCategoriesActionData =
    ValueActionData<DisableBuildingCategories, "_categories", std::vector<ConstructionCategoryID>>;

// Needs two fields, so ValueActionData doesn't fit.
class RewardItemActionData : public ActionData<RewardItem>
{
public:
    const std::string& ItemName() const { return _itemName; }
    Amount ItemCount() const { return _itemCount; }
    void Describe(Fields& fields) override;

private:
    std::string _itemName;
    Amount _itemCount = 0;
};

class OutLineMineableStoneActionData : public ActionData<OutLineMineableStone>
{
public:
    enum OutLineTarget OutLineTarget() const { return _outLineTarget; }
    bool IsSelection() const { return _isSelection; }
    void Describe(Fields& fields) override;

private:
    // A function name is ignored before "::", so OutLineTarget::None works without the word enum.
    enum OutLineTarget _outLineTarget = OutLineTarget::None;
    bool _isSelection = false;
};

class ActivateTokenActionData : public ActionData<ActivateToken>
{
public:
    enum ::TokenTarget TokenTarget() const { return _tokenTarget; }
    const std::string& TokenName() const { return _tokenName; }
    bool IsOn() const { return _isOn; }
    void Describe(Fields& fields) override;

private:
    // TokenTarget has no None, so an undescribed action already points at Tombs.
    enum ::TokenTarget _tokenTarget = ::TokenTarget::Tombs;
    std::string _tokenName;
    bool _isOn = false;
};
} // namespace Game::Objectives::Actions
