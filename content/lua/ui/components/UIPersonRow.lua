local Row = Component "UIPersonRow"

local states = { hub = "in town", room = "in a room", battle = "in a match", busy = "busy just now" }

function Row:Awake()
  self:OnClick("Invite", function() self.invite(self.person) end)
end

-- can_join: somebody who is in a room can be asked to let the player in.
function Row:Show(person, invite, can_join)
  self.person, self.invite = person, invite
  self:SetText("Name", person.name)
  self:SetText("State", Utils.GetLangWords(states[person.state]))
  local joins = can_join and person.joins
  self:SetTranslatedText("Invite/Label", joins and "Join" or "Invite")
  self:Get("Invite"):SetActive(joins or person.state == "hub")
end
