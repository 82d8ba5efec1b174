namespace Server;

/// <summary>Notifies players of changes to their matchmaking requests and invitations.</summary>
internal sealed class PlayerNotifier(Players players, People people, BattleRooms rooms, MatchRequests requests, Matchmaker matchmaker, RoomAssigner assigner)
{
    public string NameOf(long uuid) => players.Find(uuid)?.Profile.Name ?? "";

    public void SendChanges()
    {
        requests.Forget();
        do
        {
            // Repeated, since sending one player home may leave another without company, and so may a connection that breaks meanwhile.
            while (requests.Invitations.Find(invitation => requests.StateOf(invitation) != invitation.Told) is { } invitation)
            {
                Tell(invitation, requests.StateOf(invitation));
            }
            foreach (var (wish, awaited, gone) in matchmaker.News())
            {
                var connection = people.Find(wish.Uuid);
                Array.ForEach(gone, mate => connection?.Push("no", new { Name = NameOf(mate) }));
                connection?.Push("waits", new { Names = awaited.Select(NameOf), Wish = wish.Number });
            }
        }
        while (StartNext());
    }

    private bool StartNext()
    {
        var match = matchmaker.Next();
        if (match is not null)
        {
            assigner.Start(match);
        }
        return match is not null;
    }

    private void Tell(Invitation invitation, InvitationState state)
    {
        var (caller, guest, destination, before) = (people.Find(invitation.From), people.Find(invitation.To), invitation.Destination, invitation.Told);
        var (callersName, guestsName) = (NameOf(invitation.From), NameOf(invitation.To));
        invitation.Told = state;
        if (state >= InvitationState.Met)
        {
            requests.Invitations.Remove(invitation);
        }
        switch (state)
        {
            case InvitationState.Asked when invitation.IsKnock:
                guest?.Push("knock", new { Uuid = invitation.From, Name = callersName, destination.Vid });
                break;
            case InvitationState.Asked:
                guest?.Push(
                    "invite", new { invitation.From, Name = callersName, destination.Vid, Mode = (int)destination.Mode, destination.With, destination.Level });
                caller?.Push("called", new { Name = guestsName });
                break;
            case InvitationState.Coming:
                caller?.Push("yes", new { Name = guestsName });
                // Some arrive without having answered, so the question may still be on their screen.
                guest?.Push("gone", new { Uuid = invitation.From });
                break;
            // A player who has left as well needn't be told.
            case InvitationState.Left when before == InvitationState.Asked || before == InvitationState.Coming
                && requests.DestinationOf(invitation.To) == destination:
                guest?.Push("gone", new { Uuid = invitation.From, Name = invitation.IsKnock ? null : callersName, Wish = before == InvitationState.Coming
                    ? EndInVain(invitation.To) : null });
                break;
            case InvitationState.Refused:
                // The host of a created room can invite others there. One refusal to a request to be let in doesn't speak for the others inside.
                var wish = destination.IsSeat && rooms.RoomOf(invitation.From) is not { IsCreated: false } ? null : EndInVain(invitation.From);
                if (wish is not null || !invitation.IsKnock)
                {
                    caller?.Push("no", new { Name = guestsName, Wish = wish, Why = invitation.Answer == Invitation.No ? invitation.Answer : invitation.IsKnock
                        ? "left" : null });
                }
                break;
        }
    }

    /// <summary>Cancels the request of a player who only wanted company. Returns its number; null if there is company, or the player is in a match.</summary>
    private long? EndInVain(long uuid)
    {
        if (requests.Of(uuid).Number is null || requests.HasCompany(uuid) || rooms.HasBegun(uuid))
        {
            return null;
        }
        rooms.Excuse(uuid);
        return assigner.Dismiss(uuid);
    }
}
