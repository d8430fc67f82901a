/*
 * Lets threads draw indices from one shared counter, so that a slow item holds up only its own
 * thread.
 */
#include "bake/frame/Parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <thread>
#include <vector>

namespace quellan::bake {

void parallelFor(int count, const std::function<void(int)>& work) {
    std::vector<std::exception_ptr> errors(static_cast<size_t>(std::max(count, 0)));
    std::atomic<int> next = 0;
    const auto workOff = [&] {
        for (int index = next++; index < count; index = next++) {
            try {
                work(index);
            } catch (...) {
                errors[static_cast<size_t>(index)] = std::current_exception();
            }
        }
    };
    {
        // Their destructors join at the end of this block, so `errors` is read only after all have
        // ended.
        std::vector<std::jthread> threads;
        // The caller works too: 3 items on 8 cores start 2 threads.
        for (int i = 1; i < std::min(count, static_cast<int>(std::thread::hardware_concurrency())); ++i) {
            threads.emplace_back(workOff);
        }
        workOff();
    }
    for (const std::exception_ptr& error : errors) {
        if (error) {
            std::rethrow_exception(error);
        }
    }
}

} // namespace quellan::bake
