/*
 * Counts heap allocations per thread by replacing the global operator new, and reads the heap's
 * size from glibc and the resident size from the kernel.
 */
#include "Allocations.h"

#include <malloc.h>
#include <unistd.h>

#include <cstddef>
#include <cstdlib>
#include <fstream>
#include <new>

namespace {

thread_local std::size_t sAllocations = 0;

} // namespace

std::size_t quellan::bench::allocationCount() {
    return sAllocations;
}

double quellan::bench::heapBytes() {
    const auto heap = mallinfo2();
    // Large blocks that malloc maps directly are missing from uordblks, so hblkhd is added.
    return static_cast<double>(heap.uordblks + heap.hblkhd);
}

double quellan::bench::residentBytes() {
    std::size_t size = 0;
    std::size_t residentPages = 0;
    // The second field is the resident size in pages; it stays 0 if the file cannot be read.
    std::ifstream("/proc/self/statm") >> size >> residentPages;
    return static_cast<double>(residentPages * getpagesize());
}

// The sanitizers bring their own allocator; figures from such a build mean nothing anyway.
#ifndef QUELLAN_SANITIZE

void* operator new(std::size_t size) {
    ++sAllocations;
    if (void* memory = std::malloc(size)) {
        return memory;
    }
    throw std::bad_alloc();
}

[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

#endif
