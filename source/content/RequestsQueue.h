#pragma once
#include "engine/Component.h"
#include <deque>

namespace bingo {

using namespace engine;

// One piece of queued work. It raises Finished once, however it ends.
class IResourceRequest : public Object {
public:
    Event<> Finished;
    virtual const std::string& Name() const = 0;
    virtual void Send() = 0;
};

// Runs a timed routine on a component. The queue goes on when the routine has ended or its component has gone.
class CoroutineRequest : public IResourceRequest {
public:
    CoroutineRequest(Ref<Component> host, std::function<Routine()> routine, std::string name)
        : host(host), routine(std::move(routine)), name(std::move(name)) {}
    const std::string& Name() const override { return name; }
    void Send() override;

private:
    Task<> Watch(RoutineHandle running);
    Ref<Component> host;
    std::function<Routine()> routine;
    std::string name;
};

// Runs one request at a time, with a short rest after each, so that many finished ones don't start much new work at once.
// Waiting requests of high priority go first. Those of low priority can be held back.
class RequestsQueue : public Object {
public:
    explicit RequestsQueue(int updatesBetweenLoads) : updatesBetweenLoads(updatesBetweenLoads) {}

    void AddHighPriorityRequest(Held<IResourceRequest> request);
    void AddLowPriorityRequest(Held<IResourceRequest> request);

    bool IsBlocked() const { return isBlocked; }
    void SetIsBlocked(bool value);
    bool IsLowPriorityQueueBlocked() const { return isLowBlocked; }
    void SetIsLowPriorityQueueBlocked(bool value);

private:
    void SendRequest(Held<IResourceRequest> request);
    void OnRequestFinished();
    void CheckNextRequest();

    std::deque<Held<IResourceRequest>> high, low;
    Held<IResourceRequest> current;
    int updatesBetweenLoads;
    bool isBlocked = false, isLowBlocked = false;
};

// What the offers may do with the queues: load advertisements, and block that loading.
class IAdQueue {
public:
    virtual ~IAdQueue() = default;
    virtual bool IsAdBlocked() const = 0;
    virtual void SetIsAdBlocked(bool value) = 0;
    virtual void AddAdRequest(Held<IResourceRequest> request) = 0;
};

// All loading of the game: one transfer and one reading from the disk at a time. In the background, the game starts nothing new.
class ResourcesQueue : public Object, public IAdQueue {
public:
    void AddNetworkRequest(Held<IResourceRequest> request) { network->AddHighPriorityRequest(std::move(request)); }
    void AddDiskRequest(Held<IResourceRequest> request) { disk->AddHighPriorityRequest(std::move(request)); }
    void AddAdRequest(Held<IResourceRequest> request) override { network->AddLowPriorityRequest(std::move(request)); }
    bool IsBlocked() const { return network->IsBlocked(); }
    void SetIsBlocked(bool value);
    bool IsAdBlocked() const override { return network->IsLowPriorityQueueBlocked(); }
    void SetIsAdBlocked(bool value) override { network->SetIsLowPriorityQueueBlocked(value); }

private:
    static constexpr int UpdatesBetweenLoads = 2;
    Held<RequestsQueue> network = New<RequestsQueue>(UpdatesBetweenLoads), disk = New<RequestsQueue>(UpdatesBetweenLoads);
};

}
