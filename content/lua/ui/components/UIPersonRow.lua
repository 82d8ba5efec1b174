local Row = Component "UIPersonRow"

local STATE_TEXTS = { hub = "in town", room = "in a room", battle = "in a match", busy = "busy just now" }

function Row:Awake()
  self:OnClick("Invite", function() self.invite(self.person) end)
end

-- can_join: whether the player may ask to join others' rooms.
function Row:Show(person, invite, can_join)
  self.person, self.invite = person, invite
  self:SetText("Name", person.name)
  self:SetText("State", Translate(STATE_TEXTS[person.state]))
  local can_join_room = can_join and person.joins
  self:SetTranslatedText("Invite/Label", can_join_room and "Join" or "Invite")
  self:Get("Invite"):SetActive(can_join_room or person.state == "hub")
end
