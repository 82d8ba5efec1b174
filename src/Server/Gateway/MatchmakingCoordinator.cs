namespace Server;

/// <summary>
/// Notifies players of changes to their matchmaking requests and invitations, and starts the matches that are due. In the messages, <c>Wish</c> is the
/// number of the player's request, and <c>With</c> the party code.
/// </summary>
internal sealed class MatchmakingCoordinator(
    AccountStore accounts, OnlinePlayers onlinePlayers, BattleRooms rooms, MatchRequests requests, Matchmaker matchmaker, RoomAssigner assigner)
{
    public string GetName(long uuid) => accounts.Find(uuid)?.Profile.Name ?? "";

    public void StartMatchesAndNotify()
    {
        requests.RemoveOffline();
        do
        {
            // Repeated, since each cancelled request or lost connection may leave another player without company.
            while (requests.Invitations.Find(invitation => requests.GetState(invitation) != invitation.LastHandledState) is { } invitation)
            {
                Notify(invitation, requests.GetState(invitation));
            }
            foreach (var (matchRequest, awaited, noLongerAwaited) in matchmaker.UpdateAwaitedPlayers())
            {
                var connection = onlinePlayers.Find(matchRequest.Uuid);
                Array.ForEach(noLongerAwaited, player => connection?.Push("no", new { Name = GetName(player) }));
                connection?.Push("waits", new { Names = awaited.Select(GetName), Wish = matchRequest.Number });
            }
        }
        while (TryStartMatch());
    }

    /// <summary>Tells players in the same room that their games have different levels: they would see different fights, and not learn why.</summary>
    public void ReportDifferentGames()
    {
        if (!onlinePlayers.HaveDifferentGames)
        {
            return;
        }
        foreach (var room in rooms.All)
        {
            var players = room.Players.Select(onlinePlayers.Find).OfType<GatewayConnection>().Where(static player => !string.IsNullOrEmpty(player.FightDigest))
                .ToArray();
            foreach (var (i, player) in players.Index())
            {
                foreach (var other in players[..i])
                {
                    if (other.FightDigest != player.FightDigest && (Report(other, player) | Report(player, other)))
                    {
                        rooms.Log?.Add(player.Identity, "different levels or weapons", [other.Uuid, player.Uuid]);
                    }
                }
            }
        }

        bool Report(GatewayConnection to, GatewayConnection about)
        {
            // Without the priority, since an account that gains a higher one would be told again.
            var isNew = rooms.Quotas.DifferenceReports.TryTake(to.Identity with { Priority = default });
            if (isNew)
            {
                to.Push("differs", new { Name = GetName(about.Uuid) });
            }
            return isNew;
        }
    }

    private bool TryStartMatch()
    {
        var match = matchmaker.FindDueMatch();
        if (match is not null)
        {
            assigner.Start(match);
        }
        return match is not null;
    }

    private void Notify(Invitation invitation, InvitationState state)
    {
        var sender = onlinePlayers.Find(invitation.From);
        var receiver = onlinePlayers.Find(invitation.To);
        var destination = invitation.Destination;
        var lastState = invitation.LastHandledState;
        var (senderName, receiverName) = (GetName(invitation.From), GetName(invitation.To));
        invitation.LastHandledState = state;
        // Completed, withdrawn or failed.
        if (state >= InvitationState.Completed)
        {
            requests.Invitations.Remove(invitation);
        }
        switch (state)
        {
            case InvitationState.Pending when invitation.IsKnock:
                receiver?.Push("knock", new { Uuid = invitation.From, Name = senderName, destination.Vid });
                break;
            case InvitationState.Pending:
                receiver?.Push(
                    "invite", new { invitation.From, Name = senderName, destination.Vid, Mode = (int)destination.Mode, destination.With, destination.Level });
                sender?.Push("called", new { Name = receiverName });
                break;
            case InvitationState.Accepted:
                sender?.Push("yes", new { Name = receiverName });
                // Receivers who chose the same destination without answering may still have the question on their screen.
                receiver?.Push("gone", new { Uuid = invitation.From });
                break;
            // A receiver who has accepted is only notified if they still have the same destination.
            case InvitationState.Withdrawn when lastState == InvitationState.Pending || lastState == InvitationState.Accepted
                && requests.GetDestination(invitation.To) == destination:
                receiver?.Push("gone", new
                {
                    Uuid = invitation.From, Name = invitation.IsKnock ? null : senderName,
                    Wish = lastState == InvitationState.Accepted ? CancelIfAlone(invitation.To) : null,
                });
                break;
            case InvitationState.Failed:
                // A custom room stays the sender's destination: they can invite others there.
                var cancelledRequest = destination.EntersRoom && rooms.FindRoomOf(invitation.From) is not { IsCustom: false } ? null
                    : CancelIfAlone(invitation.From);
                // A refused knock isn't reported while another player in the room may still let the sender in.
                if (cancelledRequest is not null || !invitation.IsKnock)
                {
                    var reason = invitation.Reply == Invitation.Declined ? invitation.Reply
                        : invitation.IsKnock ? "left"
                        : destination.Vid is { } vid && assigner.GetJoinError(vid, invitation.To)?.Error == "full" ? "full"
                        : null;
                    sender?.Push("no", new { Name = receiverName, Wish = cancelledRequest, Why = reason });
                }
                break;
        }
    }

    /// <summary>Cancels the request of a player whom nobody else will join any more. Returns the request's number; null if it stays.</summary>
    private long? CancelIfAlone(long uuid)
    {
        if (requests.GetOrAdd(uuid).Number is null || requests.HasCompany(uuid) || rooms.IsInRunningMatch(uuid))
        {
            return null;
        }
        rooms.ExcuseAbsence(uuid);
        return assigner.Cancel(uuid);
    }
}
