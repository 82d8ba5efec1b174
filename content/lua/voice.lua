-- Voice messages in matches, off until the player enables them. At each login the server sends a token for them.
CS.DevConfig.EnableVoice = EngineApi.Preferences.GetInt("chat_on") == 1

Events.add("Online", "LOGIN", function(answer)
  CS.VoiceMgr.Token = answer.chat.voice
end)
