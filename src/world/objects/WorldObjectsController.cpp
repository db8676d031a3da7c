/*
 * Carries the numbered world objects from the saves into each scene and back. Enable reads the two
 * saved lists, one for ordinary objects and one for construction parts, into the maps of objects
 * not yet created. On OnPreEnvironmentLoaded, CreateObjects makes those that belong to the active
 * scene, and on OnPackData, PackAll writes both lists again. The state between these steps is held
 * by WorldObjectsModel, so its BeginEnvironment has to run before anything is restored.
 */
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/SceneTransitionsModel.h"
#include "core/controllers/IController.h"
#include "core/ids/EnvironmentSceneID.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "persistence/StorageModel.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
using namespace Models;
using Core::Storage::StorageModel;

// Restores the objects that the player and the game put into a scene once that scene has loaded, and keeps the saved
// lists of them.
class WorldObjectsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        if (_worldObjectsModel->InitializedEnvironment == EnvironmentSceneID::None) // else the lists are already loaded
        {
            _worldObjectsModel->NotCreatedSavableWordlObjectIds = Load(_worldObjectsModel->RegularSaveData());
            _worldObjectsModel->NotCreatedSavableConstructionWordlObjectIds =
                Load(_worldObjectsModel->ConstructionsSaveData());
        }
        Listen(_playerScenesModel->OnPreEnvironmentLoaded, &WorldObjectsController::CreateObjects);
        Listen(_storageModel->OnPackData, &WorldObjectsController::PackAll);
    }

private:
    using Objects = UIntWorldObjectSavableDataNewDictinary;

    Objects Load(const std::shared_ptr<WorldObjectsSavableData>& data)
    {
        Core::Storage::LoadRecord(data);
        Objects objects;
        for (const WorldObjectSavableData& kind : data->WorldObjects)
            for (std::size_t i = 0; i < kind.Ids.size(); ++i)
            {
                // Ids and Environments are matched by index. A number past the end of Environments
                // is taken to be in the default scene: with 3 ids and 2 scenes, the third gets the
                // default.
                const EnvironmentSceneID environment =
                    i < kind.Environments.size() ? kind.Environments[i] : _playerScenesModel->DefaultSceneID();
                if (!objects.try_emplace(kind.Ids[i], kind.WorldObjectID, environment).second)
                    Log::Error(
                        "The number " + std::to_string(kind.Ids[i]) +
                        " was saved for two world objects; the first is kept");
            }
        // The map is sorted, so its last key is the highest number. With a saved Index of 5 and
        // the numbers 3 and 9, Index becomes 9 and the next object gets 10.
        if (!objects.empty()) // never give a number twice
            data->Index = std::max(data->Index, objects.rbegin()->first);
        return objects;
    }

    void CreateObjects()
    {
        const EnvironmentSceneID environment = _playerScenesModel->ActiveEnvironmentSceneID();
        GameObject& holder = GameObject::Make("WorldObjects");
        if (const auto scene = SceneManager::Current().Find(_sceneNamesProvider->Item(environment)))
            SceneManager::Current().MoveToScene(holder, *scene);
        holder.GetTransform().SetAsFirstSibling();
        _worldObjectCreator->SetDefaultObjectsRoot(holder.GetTransform());

        // Has to come before Restore: it puts the objects of the previous scene back into the maps
        // that are read next, and sets the InitializedEnvironment by which Restore picks its
        // objects.
        _worldObjectsModel->BeginEnvironment(environment);
        Restore(
            _worldObjectsModel->NotCreatedSavableWordlObjectIds, "Error with initialization of worldobjects: ", holder);
        Restore(
            _worldObjectsModel->NotCreatedSavableConstructionWordlObjectIds,
            "Error with initialization of worldobjects(construction): ", holder);
        // Comes after both calls of Restore, because it goes through the objects that stand in the
        // scene by then.
        PlaceTheLost();
        _worldObjectsModel->__InitializeConstruction();
    }

    // Objects that can't be created stay in the saves, and are tried again when the scene is loaded the next time.
    void Restore(Objects objects, const std::string& error, const GameObject& holder)
    {
        // The map was passed by value, because AddSavable erases numbers from the model's own map,
        // and a loop over that one could lose its place.
        for (const auto& [id, object] : objects)
        {
            if (object.Environment() != _worldObjectsModel->InitializedEnvironment)
                continue;
            // Declared outside the try, so that the handler can tell the failures apart: if it is
            // empty, no template was found; otherwise the creation itself failed.
            Ref<WorldObjectModel> source;
            try
            {
                source = (*_worldObjectsProvider)[object.WorldObjectID()];
                _worldObjectCreator->Create(id, source, holder.GetTransform());
            }
            catch (...)
            {
                // Caught for each object, so that one failure doesn't keep the others from being
                // made. As long as AddSavable wasn't reached, the number stays in the map of
                // objects not created and is saved again from there.
                Log::Exception(error + std::to_string(id) + (source ? ": " : "null @ref: "));
            }
        }
    }

    // Objects without a saved place are at the origin, deep below the ground. They are put side by side before
    // travellers who arrive.
    void PlaceTheLost()
    {
        constexpr float away = 4, person = 0.4f; // metres
        const Ref<Transform> arrival = SceneTransitionsModel::DefaultPoint();
        if (!arrival)
            return;
        const Vector3 front = arrival->Position() + arrival->Forward() * away;
        const GameObject* last = &arrival->GetGameObject(); // each stands in sight of the one before
        for (const auto& [kind, objects] : _worldObjectsModel->SaveableObjectModels)
            for (const Ref<WorldObjectModel>& object : objects)
            {
                // This reads the record and not the transform. Only an exact zero in all three
                // coordinates counts as having no place.
                if (object->Position() != Vector3())
                    continue;
                // The space asked for is the larger horizontal extent plus some for a person:
                // extents of 0.5 and 1.2 give 1.6 metres.
                const Vector3 size = Physics::BoundsOf(object->GetGameObject()).extents;
                const Vector3 free = RoomToLie(front, std::max(size.x, size.z) + person, last);
                if (const auto resting = object->GetComponent<Resting>())
                    resting->PutAside(free);
                else
                    object->MoveTo(free, object->Rotation());
                last = &object->GetGameObject();
            }
    }

    // The update has to come first, as Pack sees only the joined maps and would miss what was
    // added or removed since they were last joined.
    void PackAll()
    {
        _worldObjectsModel->UpdateRuntimeData();
        Pack(_worldObjectsModel->RegularRuntimeData(), *_worldObjectsModel->RegularSaveData());
        Pack(_worldObjectsModel->ConstructionsRuntimeData(), *_worldObjectsModel->ConstructionsSaveData());
    }
    // Groups the numbers by kind, with the kinds in the order of their lowest number. If 1 and 3
    // are of kind A and 2 is of kind B, the result is A with 1 and 3, then B with 2.
    static void Pack(const WorldObjectsRuntimeData& objects, WorldObjectsSavableData& data)
    {
        std::vector<WorldObjectSavableData> kinds;
        for (const auto& [id, object] : objects.WorldObjects())
        {
            auto kind = std::ranges::find(kinds, object.WorldObjectID(), &WorldObjectSavableData::WorldObjectID);
            // Inserting can move the contents of the vector, so the iterator is taken anew from
            // insert.
            if (kind == kinds.end())
                kind = kinds.insert(kinds.end(), {.WorldObjectID = object.WorldObjectID()});
            // Both lists must grow together, since Load matches them by index.
            kind->Ids.push_back(id);
            kind->Environments.push_back(object.Environment());
        }
        // The sorted map gives the same grouping for the same objects, so an unchanged list
        // compares equal and isn't written again.
        if (kinds != data.WorldObjects)
            data.WriteData([&] { data.WorldObjects = std::move(kinds); });
    }

    Injected<WorldObjectCreator> _worldObjectCreator;
    Injected<WorldObjectsModel> _worldObjectsModel;
    Injected<WorldObjectsProvider> _worldObjectsProvider;
    Injected<StorageModel> _storageModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Providers::SceneNamesProvider> _sceneNamesProvider;
};
REGISTER_TYPE(WorldObjectsController)
} // namespace Game::Controllers
