/*
 * Lets requests through one by one: SendRequest starts one, and its Finished event frees the
 * place. After a few updates CheckNextRequest then takes the next of the waiting ones. A block
 * holds back new starts, but doesn't stop the request that is running.
 */
#include "content/RequestsQueue.h"
#include "core/Dispatcher.h"

namespace bingo {

void CoroutineRequest::Send()
{
    // Without an active host or a routine it finishes at once, or the queue would wait for it
    // forever.
    if(host && host->IsActive() && routine) Watch(host->StartRoutine(routine())).Forget();
    else Finished();
}

Task<> CoroutineRequest::Watch(RoutineHandle running)
{
    if(!running->IsDone()) co_await Until([running] { return running->IsDone(); });
    Finished();
}

void RequestsQueue::AddHighPriorityRequest(Held<IResourceRequest> request)
{
    if(current || !high.empty() || isBlocked) high.push_back(std::move(request));
    else SendRequest(std::move(request));
}

void RequestsQueue::AddLowPriorityRequest(Held<IResourceRequest> request)
{
    if(current || !high.empty() || !low.empty() || isLowBlocked || isBlocked) low.push_back(std::move(request));
    else SendRequest(std::move(request));
}

void RequestsQueue::SendRequest(Held<IResourceRequest> request)
{
    // Set before Send, because a request can finish inside that call.
    current = request;
    request->Finished.Add(this, &RequestsQueue::OnRequestFinished);
    request->Send();
}

void RequestsQueue::OnRequestFinished()
{
    if(!current) return;
    current->Finished.Remove(this, &RequestsQueue::OnRequestFinished);
    current = nullptr;
    Dispatcher::ExecuteInUpdate([self = Ref<RequestsQueue>(this)] { if(self) self->CheckNextRequest(); }, updatesBetweenLoads);
}

void RequestsQueue::CheckNextRequest()
{
    // Another request may have started during the rest, since an added one goes out directly if
    // nothing holds it back.
    if(isBlocked || current) return;
    auto& next = !high.empty() ? high : low;
    if(next.empty() || (&next == &low && isLowBlocked)) return;
    auto request = std::move(next.front());
    next.pop_front();
    SendRequest(std::move(request));
}

void RequestsQueue::SetIsBlocked(bool value)
{
    if(std::exchange(isBlocked, value) != value) CheckNextRequest();
}

void RequestsQueue::SetIsLowPriorityQueueBlocked(bool value)
{
    if(std::exchange(isLowBlocked, value) != value && high.empty()) CheckNextRequest();
}

void ResourcesQueue::SetIsBlocked(bool value)
{
    network->SetIsBlocked(value);
    disk->SetIsBlocked(value);
}

}
