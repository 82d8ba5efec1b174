-- What fighters can say. The numbers are sent over the network.
for number, text in pairs {
  [1000001] = "King of the hill!",
  [1000002] = "Too easy!",
  [1000003] = "Again! Again!",
  [1000004] = "My shoe was untied",
  [1000005] = "Ouch!",
  [1000006] = "I'll remember that",
  [1000007] = "Hey, same team!",
  [1000008] = "Bye-bye!",
  [1000009] = "Boing!",
  [1000010] = "Oops, sorry",
  [1000011] = "Hello? Anybody?",
} do
  CS.StaticData.SetHeadWord(tostring(number), text)
end
