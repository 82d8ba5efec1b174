-- Which of the player's maps everybody can play. A map keeps its number, however often it is updated.
--
--   Published.As(id)             the number under which everybody finds one of the player's maps; nil for none
--   Published.Set(id, number)    it has just been published; answers whether it was before
--   Published.Forget(number)     it is no longer public
--   Published.Claim(id)          before it is updated
--   Published.Remove(id, done)   takes one of the player's maps back from everybody; failure is nil, or a word
local Preferences = EngineApi.Preferences

Published = {}

-- Each server has numbers of its own for maps.
local SERVER = "map_server"

local function key(id)
  return "published_" .. Preferences.GetString(SERVER, "") .. "_" .. id
end

-- Under which address the server knows the map by our key for it there.
local function claimed(id)
  return "claimed_" .. key(id)
end

local function forget(id)
  Preferences.DeleteKey(key(id))
  Preferences.DeleteKey(claimed(id))
end

function Published.As(id)
  -- Older games have written more behind it.
  return Preferences.GetString(key(id), ""):match("^%d+")
end

function Published.Set(id, number)
  -- Brings what other windows have written, too.
  Preferences.Save()
  local was_public = Published.As(id) == number
  -- A server with older data gives its numbers a second time.
  Published.Forget(number)
  Preferences.SetString(key(id), number)
  Preferences.Save()
  return was_public
end

function Published.Forget(number)
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    if Published.As(ids[i]) == number then
      forget(ids[i])
    end
  end
  Preferences.Save()
  CS.MapMyGalleryRunner.BeginWithNewest()
end

-- Where the server knows a public map by no key of ours, because it has moved or the map is older than that, the account that published it will do.
function Published.Claim(id, done)
  local number = Published.As(id)
  if number then
    Rpc.ask("map.claim", { id = number, key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) }, done)
  end
end

function Published.Remove(id, done)
  Published.Claim(id)
  Rpc.ask("map.remove", { key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) }, function(_, failure)
    if failure and failure ~= "gone" then
      done(failure)
      return
    end
    forget(id)
    Preferences.Save()
    CS.MapMyGalleryRunner.BeginWithNewest()
    done()
  end)
end

-- One after the other: what the player asks for meanwhile needn't wait behind all of them.
local function claim_from(i, ids)
  local here = CS.ServerAddress.Reached
  while i < #ids and (not Published.As(ids[i]) or Preferences.GetString(claimed(ids[i]), "") == here) do
    i = i + 1
  end
  if i < #ids then
    Published.Claim(ids[i], function(answer, failure)
      if answer then
        Preferences.SetString(claimed(ids[i]), here)
      end
      if answer or failure == "gone" then
        claim_from(i + 1, ids)
      end
    end)
  end
end

-- Earlier games have told every server the same of a map. Where it can be known by a key for one server alone, it is so from now on. Earlier servers
-- can't do that.
Events.add("Online", "LOGIN", function(answer)
  Preferences.SetString(SERVER, tostring(answer.store))
  Preferences.Save()
  Rpc.ask("map.claim", { id = 0 }, function(_, failure)
    CS.GuestKeys.IsServerEarlier = failure == "unknown"
    if failure == "gone" then
      claim_from(0, CS.LocalMaps.All())
    end
  end)
end)
