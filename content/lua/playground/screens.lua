Events.fire("UI", "ShowDialogYesNoDefaultSort", "Leave the match?", "Your crown stays with whoever grabs it next.", "Leave", "Stay",
  function() Events.fire("ui", "pop_msg", "Bye!") end)
Events.fire("ui", "pop_msg", "朋友 joined the room")
