namespace Server;

/// <summary>Tells players what has become of their wishes and their friends: after every change, and only what they don't know yet.</summary>
internal sealed class Messenger(Players players, People people, BattleRooms rooms, Wishes wishes, Matchmaker matchmaker, Usher usher)
{
    public string NameOf(long uuid) => players.Find(uuid)?.Profile.Name ?? "";

    public void Settle()
    {
        wishes.Forget();
        do
        {
            // Whoever goes home because of one call may leave somebody else behind, and so does a line that breaks meanwhile.
            while (wishes.Calls.Find(call => wishes.StateOf(call) != call.Told) is { } call)
            {
                Tell(call, wishes.StateOf(call));
            }
            foreach (var (wish, awaited, gone) in matchmaker.News())
            {
                var link = people.Find(wish.Uuid);
                Array.ForEach(gone, mate => link?.Push("no", new { Name = NameOf(mate) }));
                link?.Push("waits", new { Names = awaited.Select(NameOf), Wish = wish.Number });
            }
        }
        while (StartNext());
    }

    private bool StartNext()
    {
        var match = matchmaker.Next();
        if (match is not null)
        {
            usher.Start(match);
        }
        return match is not null;
    }

    private void Tell(FriendCall call, CallState state)
    {
        var (caller, guest, side, before) = (people.Find(call.From), people.Find(call.To), call.Side, call.Told);
        var (callersName, guestsName) = (NameOf(call.From), NameOf(call.To));
        call.Told = state;
        if (state >= CallState.Met)
        {
            wishes.Calls.Remove(call);
        }
        switch (state)
        {
            case CallState.Asked when call.IsKnock:
                guest?.Push("knock", new { Uuid = call.From, Name = callersName, side.Vid });
                break;
            case CallState.Asked:
                guest?.Push("invite", new { call.From, Name = callersName, side.Vid, Mode = (int)side.Mode, side.With, side.Level });
                caller?.Push("called", new { Name = guestsName });
                break;
            case CallState.Coming:
                caller?.Push("yes", new { Name = guestsName });
                // Some come by another way, and the question is still on their screen.
                guest?.Push("gone", new { Uuid = call.From });
                break;
            // Whoever isn't there either knows it.
            case CallState.Left when before == CallState.Asked || before == CallState.Coming && wishes.SideOf(call.To) == side:
                guest?.Push("gone", new { Uuid = call.From, Name = call.IsKnock ? null : callersName, Wish = before == CallState.Coming ? EndInVain(call.To) : null });
                break;
            case CallState.Refused:
                // Whoever has made a room can ask others there. One who doesn't open the door speaks for nobody else.
                var wish = side.IsSeat && rooms.RoomOf(call.From) is not { IsCreated: false } ? null : EndInVain(call.From);
                if (wish is not null || !call.IsKnock)
                {
                    caller?.Push("no", new { Name = guestsName, Wish = wish, Why = call.Answer == FriendCall.No ? call.Answer : call.IsKnock ? "left" : null });
                }
                break;
        }
    }

    /// <summary>Company was all that the player wanted. Answers with the number of what is over; null when there is some, or they play already.</summary>
    private long? EndInVain(long uuid)
    {
        if (wishes.Of(uuid).Number is null || wishes.HasCompany(uuid) || rooms.HasBegun(uuid))
        {
            return null;
        }
        rooms.Excuse(uuid);
        return usher.Dismiss(uuid);
    }
}
