#include "runtime/ui/coming_screens.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/draw/disk_cache.h"
#include "engine/screen.h"
#include "runtime/ui/layouts.h"

#include <string>
#include <utility>

namespace
{
constexpr double again = 0.1; // s; unused pictures may be forgotten after half a second

// A layout takes some milliseconds to build: never two in one frame.
NodePtr buildInOwnFrame(const std::string& layout)
{
	static std::int64_t last_frame = -1;
	return std::exchange(last_frame, gameFrame()) == gameFrame() ? nullptr : getLayoutScene(layout);
}
}

void keepReady(const Lifetime& until, std::function<void()> prepare)
{
	if (hasWorkerThreads())
		every(again, until, std::move(prepare));
}

void keepSceneReady(const Lifetime& until, NodePtr scene)
{
	if (scene)
		keepReady(until, [scene = std::move(scene)] { prepareToDraw(*scene); });
}

void keepLayoutReady(const Lifetime& until, std::string_view layout)
{
	keepReady(until,
		[layout = std::string(layout), scene = NodePtr()]() mutable
		{
			if (scene)
				prepareToDraw(*scene);
			else
				scene = buildInOwnFrame(layout);
		});
}
