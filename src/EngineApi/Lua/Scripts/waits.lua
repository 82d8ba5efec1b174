-- Lets scripts wait in the middle of a function. The host runs each wait as a coroutine of its own and calls back at its end.
local host = ...

local coroutine, error, pcall, setmetatable, type = coroutine, error, pcall, setmetatable, type
local create, resume, running, yield, traceback = coroutine.create, coroutine.resume, coroutine.running, coroutine.yield, debug.traceback

-- The present wait of each thread, so that it can be stopped.
local waits = setmetatable({}, { __mode = "k" })

local function go_on(thread, ...)
  local ok, failure = resume(thread, ...)
  if not ok then
    host.fail(traceback(thread, tostring(failure)))
  end
end

local function wait(kind, value)
  local thread = running()
  if thread then
    waits[thread] = host.wait(kind, value, function()
      waits[thread] = nil
      go_on(thread)
    end)
    if pcall(yield) then
      return
    end
    -- The host has called a callback in the middle of the coroutine, where it can't yield. Without this, the wait would later resume the coroutine amid a
    -- different one.
    host.stop(waits[thread])
    waits[thread] = nil
  end
  error("only a function started with StartCoroutine can wait", 3)
end

function WaitForSeconds(seconds)
  return wait("seconds", seconds)
end

function WaitForFixedUpdate()
  return wait("step")
end

function WaitForEndOfFrame()
  return wait("end")
end

-- Waits for a host's operation or task; without one for the next frame.
function Yield(operation)
  return wait("operation", operation)
end

-- Runs a function that may wait. Its first part runs at once.
function StartCoroutine(f, ...)
  local thread = create(f)
  go_on(thread, ...)
  return thread
end

function StopCoroutine(thread)
  local waiting = waits[thread]
  if waiting then
    waits[thread] = nil
    host.stop(waiting)
  end
end

coroutine.start, coroutine.stop = StartCoroutine, StopCoroutine
