-- Starts the platform library and asks it who the player is. "Account.READY" reports the answer.
local cjson = require "cjson"

-- The library may already be running, since scripts can be restarted; then it answers at once.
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
    Events.fire("Account", "READY", cjson.decode(json))
  end
end)
