#pragma once

#include "core/ids/EnemyID.h"
#include "core/ids/WorldObjectID.h"
#include "creatures/AnimalsModel.h"
#include "creatures/enemies/EnemyContext.h"
#include "engine/files/Json.h"
#include "engine/scene/Scene.h"

// The place of somebody in a scene who attacks a player that he sees.
struct Post
{
    std::string name;
    Vector3 place;
    float sight = 0; // metres
    float reach = 0; // how far from his post he sees a player while he strolls about
};

// Who stands at the post of a creature of this template. One that attacks nobody sees nobody.
inline Post PostOf(const std::string& creature, const Component& spawner)
{
    using Game::AI::Arborix::EnemyConfig;
    constexpr float stroll = 6; // of creatures without a config
    const Transform& place = spawner.GetTransform();
    Post post{(place.Parent() ? place.Parent()->Name() + "/" : "") + place.Name(), place.Position()};
    const Ref<GameObject> body = Assets::Current().FindTemplate(creature);
    if (body->GetComponentInChildren<Game::AI::Arborix::EnemyContext>(true))
    {
        const auto config = Assets::Current().Find<EnemyConfig>("Kinds/" + creature);
        if (config->AttackDamage() > 0)
            post.sight = config->PlayerAgroDistance(), post.reach = post.sight + config->PatrolRadius();
    }
    else if (const auto sees = body->GetTransform().Find("Mind/If/Sees"))
        for (const Ref<Component>& part : sees->GetGameObject().GetComponents<Component>())
            if (const auto range = static_cast<float>(JsonDocument(Json::Write(*part)).Root()["_range"].Number()))
                post.sight = range, post.reach = range + stroll;
    return post;
}

// Everybody who waits somewhere in the scene: at the posts, in camps, in the stages of quests, and in caves. Wolves
// that only come by night aren't among them, nor are those who attack from anywhere.
inline std::vector<Post> PostsIn(const Scene& scene)
{
    using Namer = std::string (*)(std::int64_t);
    constexpr Namer ofEnemy = [](std::int64_t id) { return std::string(NameOf(static_cast<EnemyID>(id))); };
    constexpr Namer ofObject = [](std::int64_t id) { return std::string(NameOf(static_cast<WorldObjectID>(id))); };
    constexpr Namer ofAnimal = [](std::int64_t id)
    {
        std::string name(NameOf(static_cast<AnimalID>(id)));
        name[0] = static_cast<char>(std::tolower(name[0]));
        return "animal_" + name;
    };
    constexpr std::tuple<std::string_view, const char*, Namer> kinds[] = {
        {"::EnemySpawner", "enemyID", ofEnemy},
        {"::StageEnemy", "enemyID", ofEnemy},
        {"::EnemyTriggerSpawner", "_enemyId", ofEnemy},
        {"::WorldEnemyObjectSpawner", "_worldObjectID", ofObject},
        {"::AnimalPointSpawner", "_animalID", ofAnimal}};
    std::vector<Post> posts;
    for (const auto& root : scene.Roots())
        for (const Ref<Component>& spawner : root->GetComponentsInChildren<Component>(true))
            for (const auto& [type, id, nameOf] : kinds)
                if (("::" + Types::NameOf(*spawner)).ends_with(type))
                    posts.push_back(PostOf(nameOf(JsonDocument(Json::Write(*spawner)).Root()[id].Whole()), *spawner));
    std::erase_if(posts, [](const Post& post) { return post.sight == 0; });
    return posts;
}
