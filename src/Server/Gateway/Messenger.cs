namespace Server;

/// <summary>Tells players how their matchmaking requests and invitations stand: after every change, and only what is new to them.</summary>
internal sealed class Messenger(Players players, People people, BattleRooms rooms, Wishes wishes, Matchmaker matchmaker, Usher usher)
{
    public string NameOf(long uuid) => players.Find(uuid)?.Profile.Name ?? "";

    public void Settle()
    {
        wishes.Forget();
        do
        {
            // Repeated, since sending one player home may leave another without company, and so may a connection that breaks meanwhile.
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
                // Some arrive without having answered, so the question may still be on their screen.
                guest?.Push("gone", new { Uuid = call.From });
                break;
            // A player who has left as well needn't be told.
            case CallState.Left when before == CallState.Asked || before == CallState.Coming && wishes.SideOf(call.To) == side:
                guest?.Push("gone", new { Uuid = call.From, Name = call.IsKnock ? null : callersName, Wish = before == CallState.Coming ? EndInVain(call.To) : null });
                break;
            case CallState.Refused:
                // The host of a created room can invite others there. One refusal to a request to be let in doesn't speak for the others inside.
                var wish = side.IsSeat && rooms.RoomOf(call.From) is not { IsCreated: false } ? null : EndInVain(call.From);
                if (wish is not null || !call.IsKnock)
                {
                    caller?.Push("no", new { Name = guestsName, Wish = wish, Why = call.Answer == FriendCall.No ? call.Answer : call.IsKnock ? "left" : null });
                }
                break;
        }
    }

    /// <summary>Cancels the request of a player who only wanted company. Returns its number; null if there is company, or the player is in a match.</summary>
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
