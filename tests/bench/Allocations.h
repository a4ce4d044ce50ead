#pragma once
#include <atomic>
#include <cstdlib>
#include <new>

// Counts how often the program asks for memory. Each benchmark is one source file, so this may be defined here.
inline std::atomic<long> s_allocations = 0;

// Not inlined, or the compiler sees free() meet memory of operator new and complains.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    s_allocations++;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
