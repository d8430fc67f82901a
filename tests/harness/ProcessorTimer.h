#pragma once

#include <ctime>

namespace quellan::test {

/// Adds the processor time that this process takes while it lives to a sum of seconds. Unlike the time of day, that
/// leaves out waiting, and whatever else the machine is busy with.
class ProcessorTimer {
public:
    explicit ProcessorTimer(double& sum) : mSum(sum) {}
    ProcessorTimer(const ProcessorTimer&) = delete;
    ProcessorTimer& operator=(const ProcessorTimer&) = delete;
    ~ProcessorTimer() { mSum += static_cast<double>(std::clock() - mStart) / CLOCKS_PER_SEC; }

private:
    double& mSum;
    std::clock_t mStart = std::clock();
};

} // namespace quellan::test
