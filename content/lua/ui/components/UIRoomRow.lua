local Row = Component "UIRoomRow"

function Row:Awake()
  self:OnClick("Join", function() self.join(self.room.vid) end)
end

function Row:Show(room, join)
  self.room, self.join = room, join
  self:SetText("Name", room.name ~= "" and room.name or Translate("Your match"))
  self:SetText("State", Translate(room.playing and "{0} of {1}, playing" or "{0} of {1}, waiting", room.players, room.seats))
  self:Get("Join"):SetActive(room.players < room.seats)
end
