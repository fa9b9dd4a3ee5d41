"""Runs chains side by side."""

import os
import time
from collections.abc import Callable
from concurrent.futures import FIRST_COMPLETED, ThreadPoolExecutor, wait

WATCH_SECONDS = 1.0
MOST_TASKS_A_CORE = 3


def processor_ticks() -> tuple[int, int]:
    """Those that the machine was idle, and all, since it started."""
    with open("/proc/stat", encoding="ascii") as statistics:
        ticks = [int(word) for word in statistics.readline().split()[1:9]]
    idle, waiting_for_disk = ticks[3:5]
    return idle + waiting_for_disk, sum(ticks)


def a_core_idles() -> bool:
    """Watches the machine for a second."""
    idle, total = processor_ticks()
    time.sleep(WATCH_SECONDS)
    idle_after, total_after = processor_ticks()
    return (idle_after - idle) * os.cpu_count() >= total_after - total


def run(tasks: list[Callable], at_once: int | None) -> list:
    """Runs the tasks in their order, so many at once. Without a number it is half the cores, and more
    while a core idles, since many tasks only wait for the clock."""
    least = at_once or max(1, os.cpu_count() // 2)
    most = at_once or MOST_TASKS_A_CORE * os.cpu_count()
    waiting, working, results = list(reversed(tasks)), set(), []
    with ThreadPoolExecutor(most) as pool:
        while waiting or working:
            if waiting and (len(working) < least or (len(working) < most and a_core_idles())):
                working.add(pool.submit(waiting.pop()))
                continue
            done, working = wait(working, WATCH_SECONDS, FIRST_COMPLETED)
            results += [task.result() for task in done]
    return results
