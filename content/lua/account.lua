-- Starts the platform's SDK and logs the player in. The event ("Platform", "READY") passes on its account.
local cjson = require "cjson"

-- If scripts are restarted, the SDK is already running, and responds immediately.
Events.add("Game", "STARTED", function()
  SDKButtJoint.Instance:Init("1", EngineApi.Application.productName, "1", "1", "")
end)

Events.add("Host", "TARSKSDK_INITCOMPLETE", function(code)
  if code == 0 then
    SDKButtJoint.Instance:Login(true, "")
  end
end)

Events.add("Host", "TARSKSDK_LOGINCOMPLETE", function(code, json)
  if code == 0 then
    Events.fire("Platform", "READY", cjson.decode(json))
  end
end)
