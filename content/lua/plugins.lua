-- Plug-ins can start as soon as the player's account is known (see content/plugin).
Events.add("Online", "LOGIN", function(answer)
  CS.StaticData.SetNimbraStart(tostring(answer.profile.uuid), answer.profile.name or "")
end)
