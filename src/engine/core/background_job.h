// A job on a worker thread, whose result the frame loop polls for.
#pragma once

#include "engine/core/background_work.h"

#include <future>
#include <optional>
#include <utility>

// Counts as BackgroundWork while it runs. Destroying the future waits for the job.
template <class Job> auto RunInBackground(Job job)
{
    return std::async(std::launch::async,
                      [job = std::move(job), work = std::optional<BackgroundWork>(std::in_place)]() mutable {
                          const auto running = std::exchange(work, std::nullopt); // The future keeps the lambda.
                          return job();
                      });
}

template <class T> bool IsReady(const std::future<T>& job)
{
    return job.valid() && job.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
