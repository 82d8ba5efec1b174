-- Voice messages in battles: off until the player switches them on. The server says at each login by what it knows the player.
CS.DevConfig.EnableVoice = EngineApi.Preferences.GetInt("chat_on") == 1

Events.add("Online", "LOGIN", function(answer)
  CS.VoiceMgr.Token = answer.chat.voice
  CS.LuaCodeBridge.BindUUID(tostring(answer.profile.uuid))
end)
