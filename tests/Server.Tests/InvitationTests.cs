/*
 * Drives three simulated players through combinations of invitations, answers and cancellations
 * against a game server, and checks what they end up believing. A Friend keeps the client's side:
 * Request and Cancel send something and adjust the player's room at once, whereas ReceiveMessages
 * applies what the server has pushed. In between, a player acts on outdated knowledge, and the
 * tests use that gap to make requests collide. DeliverAll then lets messages and timers settle,
 * after which FindFault and FindMissingFriend put what went wrong into words. Faults are collected
 * over all runs, and Reset prepares the same friends for the next one.
 */
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Server.Tests;

/// <summary>
/// Two friends send requests at the same moment, in many combinations, while a third one also waits for an answer. Nobody may be left waiting, or alone in a
/// match, for a player who isn't coming, and everybody has to be notified correctly of what the others do.
/// </summary>
public sealed class InvitationTests : RoomTest
{
    /// <summary>The requests that precede the simultaneous ones. A knock asks to be let into a friend's room.</summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Begin)[] s_initialRequests =
    [
        ("a duel", static (ann, bob, cid) =>
        {
            ann.Request("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
            cid.Request("match", $$"""{"mode":6,"call":{{ann.Uuid}}}""");
        }),
        ("a room", static (ann, bob, cid) =>
        {
            // Bob gets two invitations, one to Ann's room and one to a match with Cid. Ann would
            // stay in her room alone, so being there without company is no fault for her.
            ann.Request("create", $$"""{"call":{{bob.Uuid}}}""", wouldGoAlone: true);
            cid.Request("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
        }),
        ("a knock", static (ann, bob, cid) =>
        {
            ann.Request("create", "{}", wouldGoAlone: true);
            bob.Request("knock", $$"""{"uuid":{{ann.Uuid}}}""");
            cid.Request("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
        }),
    ];

    /// <summary>
    /// What a player does at the same moment as another. The arguments are the acting player, the
    /// friend and the third one. A reply does nothing if no invitation from that player has
    /// arrived, so each action can be combined with each beginning.
    /// </summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Do)[] s_actions =
    [
        ("nothing", static (_, _, _) => { }),
        ("yes", static (who, friend, _) => who.ReplyTo(yes: true, friend)),
        ("yes to Cid", static (who, _, cid) => who.ReplyTo(yes: true, cid)),
        ("no", static (who, friend, _) => who.ReplyTo(yes: false, friend)),
        ("cancel", static (who, _, _) => who.Cancel()),
        ("a search", static (who, _, _) => who.Request("match", """{"mode":1}""", wouldGoAlone: true)),
        ("a room", static (who, _, _) => who.Request("create", "{}", wouldGoAlone: true)),
        ("an invitation", static (who, friend, _) => who.Request("match", $$"""{"mode":6,"call":{{friend.Uuid}}}""")),
        ("a lost connection", static (who, _, _) => who.Disconnect()),
    ];

    /// <summary>Further events, for random sequences. Those listed twice happen twice as often.</summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Do)[] s_furtherEvents =
    [
        ("receives messages", static (who, _, _) => who.ReceiveMessages()),
        ("receives messages", static (who, _, _) => who.ReceiveMessages()),
        ("presses again", static (who, _, _) => who.RepeatRequest()),
        ("an invitation", static (who, friend, _) => who.Request("match", $$"""{"mode":6,"call":{{friend.Uuid}}}""")),
        ("a room with", static (who, friend, _) => who.Request("create", $$"""{"call":{{friend.Uuid}}}""", wouldGoAlone: true)),
        ("a knock", static (who, friend, _) => who.Request("knock", $$"""{"uuid":{{friend.Uuid}}}""")),
    ];

    /// <summary>Random requests by three friends, with random delays of the messages, perhaps after Ann has missed some matches.</summary>
    [Fact]
    public void RandomRequestsLeaveNobodyWaiting()
    {
        const int Runs = 300;
        List<string> faults = [];
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        // A lost connection is left out because further events may follow, and Request would then
        // use a disposed client. 8 actions and 6 further events remain; an invitation is in both
        // lists, so it is drawn twice as often as a knock.
        var allEvents = s_actions.Where(static action => action.Name != "a lost connection").Concat(s_furtherEvents).ToArray();
        for (var seed = 0; seed < Runs; seed++)
        {
            var (random, description) = (new Random(seed), $"{seed}:");
            // Takes 0 to 5 units from Ann's quota of missed matches. The key has the loopback
            // address because her client connects over it too.
            for (var absences = random.Next(6); absences > 0; absences--)
            {
                Server.Rooms.Quotas.MissedMatches.TryTake(new(IPAddress.Loopback, ann.Uuid));
            }
            for (var events = random.Next(2, 9); events > 0; events--)
            {
                // Sorting by random numbers shuffles the friends. Thus any of them can act, and in
                // "yes to Cid" the third one may be somebody else, whom the description doesn't
                // name.
                Friend[] who = [.. all.OrderBy(_ => random.Next())];
                var (name, doEvent) = allEvents[random.Next(allEvents.Length)];
                description += $" {who[0].Name} {name} ({who[1].Name}),";
                doEvent(who[0], who[1], who[2]);
                if (random.Next(3) == 0)
                {
                    Clock.Advance(TimeSpan.FromSeconds(random.Next(8)));
                    Clock.FireTimers();
                    description += " time,";
                }
            }
            DeliverAll(all);
            Clock.Advance(TimeSpan.FromSeconds(31));
            DeliverAll(all);
            // A friend without a fault yields a text that ends like "and Bob ", because null is
            // inserted as nothing. The filter recognizes the space at the end, so no fault text
            // may end with one.
            faults.AddRange(all.Select(friend => $"{description} and {friend.Name} {friend.FindFault(all) ?? friend.FindMissingFriend(all)}")
                .Where(static fault => !fault.EndsWith(' ')));
            Array.ForEach(all, static friend => friend.Reset());
            Clock.Advance(TimeSpan.FromSeconds(11));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Ann invites Bob and then Cid, who refuses and is invited again. Repeating the request must
    /// neither end Ann's search nor withdraw Bob's older invitation. Bob's client would remove it
    /// on a "gone", which is why everybody receives messages before the checks.
    /// </summary>
    [Fact]
    public void RepeatedRequestKeepsSearchAndInvitations()
    {
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        ann.Request("match", $$"""{"mode":5,"call":{{bob.Uuid}}}""");
        ann.Request("match", $$"""{"mode":5,"call":{{cid.Uuid}}}""");
        Array.ForEach(all, static friend => friend.ReceiveMessages());
        Clock.Advance(TimeSpan.FromSeconds(3));
        cid.ReplyTo(yes: false, ann);
        Array.ForEach(all, static friend => friend.ReceiveMessages());
        ann.Request("match", $$"""{"mode":5,"call":{{cid.Uuid}}}""");
        Array.ForEach(all, static friend => friend.ReceiveMessages());
        Assert.True(ann.Room == "", "Ann doesn't wait any more: " + ann.Room);
        Assert.True(bob.IsInvitedBy(ann), "Bob's invitation is gone");
    }

    /// <summary>
    /// Runs each ordered pair of the 9 actions after each of the 3 beginnings, once with Ann acting
    /// first and once with Bob: 3 * 81 * 2 = 486 runs.
    /// </summary>
    [Fact]
    public void SimultaneousRequestsLeaveNobodyWaiting()
    {
        List<string> faults = [];
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        foreach (var (initialRequest, begin) in s_initialRequests)
        {
            foreach (var (first, second) in s_actions.SelectMany(static first => s_actions.Select(second => (first, second))))
            {
                foreach (var (one, other) in new[] { (ann, bob), (bob, ann) })
                {
                    begin(ann, bob, cid);
                    Array.ForEach(all, static friend => friend.ReceiveMessages());
                    // Neither knows yet what the other has done.
                    first.Do(one, other, cid);
                    second.Do(other, one, cid);
                    DeliverAll(all);
                    var found = all.Select(friend => $"{friend.Name} {friend.FindFault(all)}").Where(static fault => !fault.EndsWith(' '));
                    // When both have said yes, at least two of the three must end in the same
                    // room. FindFault alone wouldn't notice if everybody had been told properly
                    // that nothing came of it.
                    if (ann.HasAccepted && bob.HasAccepted && !all.Any(friend => friend.IsInCompany(all)))
                    {
                        found = found.Append("nobody meets");
                    }
                    faults.AddRange(found.Select(fault => $"{initialRequest}, {one.Name}: {first.Name}, {other.Name}: {second.Name}. So {fault}"));
                    Array.ForEach(all, static friend => friend.Reset());
                    // By now they can invite each other again.
                    Clock.Advance(TimeSpan.FromSeconds(11));
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Delivers all messages, and declines the invitations that are still open.</summary>
    private void DeliverAll(params Friend[] all)
    {
        // The server may notice a lost connection a little later.
        Assert.True(
            SpinWait.SpinUntil(() => Server.Rooms.Quotas.Players.Count == all.Count(static friend => !friend.IsDisconnected), TimeSpan.FromSeconds(60)));
        // Processing a message can make a player cancel, which may cause messages to the others,
        // so one round isn't enough. Invitations stay open for two rounds and are then declined;
        // the two remaining rounds deliver what follows from that.
        for (var i = 0; i < 4; i++)
        {
            Array.ForEach(all, static friend => friend.ReceiveMessages());
            Clock.FireTimers();
            if (i == 1)
            {
                Array.ForEach(all, static friend => friend.DismissInvitations());
            }
        }
    }

    /// <summary>A player and their client. Only messages about the latest request can lead the player to a room, or make them give up.</summary>
    private sealed class Friend : IDisposable
    {
        private readonly GameServer _server;
        /// <summary>
        /// The open invitations by the sender's id. The value is true for a knock, which ReplyTo
        /// answers differently.
        /// </summary>
        private readonly Dictionary<long, bool> _invitations = [];
        /// <summary>
        /// The names of those whom this player has refused. FindFault compares them with the
        /// others' _declinedBy to notice a refusal that was reported but not sent.
        /// </summary>
        private readonly HashSet<string> _declined = [];
        private readonly HashSet<string> _declinedBy = [];

        /// <summary>The players who are coming, as far as this player was notified.</summary>
        private readonly HashSet<string> _expectedFriends = [];

        /// <summary>The ids of those whom this player has wanted to meet. A 0 stands for anything else, such as a search or a refusal.</summary>
        private readonly HashSet<long> _requestedFriends = [];
        private readonly List<(string Method, string Body)> _messages = [];
        private (string Method, string Body, bool WouldGoAlone) _lastRequest;
        private bool _knowsRequestEnded;
        private bool _wouldGoAlone;
        /// <summary>
        /// Goes on counting in the next runs. Each request carries its number as "wish", and
        /// messages with an older number neither lead the player to a room nor make them cancel.
        /// </summary>
        private int _requestNumber;
        /// <summary>
        /// While this equals _requestNumber, the player has requested nothing in this run, and
        /// FindFault doesn't care where they are.
        /// </summary>
        private int _requestNumberAtStart;
        private GatewayClient _client;

        /// <summary>The room that the player goes to; "" while waiting for one, null for nowhere.</summary>
        private string? _room;

        public Friend(GameServer server, string name)
        {
            (_server, Name) = (server, name);
            _client = Connect();
            _client.SendRequest("player", "save", new Protocol { Type = 1, Json = $$"""{"name":"{{name}}"}""" });
        }

        public string Name { get; }

        public string? Room => _room;

        public bool IsInvitedBy(Friend friend) => _invitations.ContainsKey(friend.Uuid);

        public long Uuid => _client.Uuid;

        public bool HasAccepted { get; private set; }

        public bool IsDisconnected { get; private set; }

        /// <param name="wouldGoAlone">Whether the player would also go there without friends.</param>
        public void Request(string method, string body, bool wouldGoAlone = false)
        {
            // Remembered only if the player would have stayed there alone. Suppose Ann opens a
            // room and then invites Bob: if the answer names the same room, she is still content
            // without him, although this request was made with wouldGoAlone false.
            var previousRoom = _wouldGoAlone ? _room : null;
            _wouldGoAlone = wouldGoAlone;
            _room = "";
            _knowsRequestEnded = false;
            _lastRequest = (method, body, wouldGoAlone);
            // Takes the id from the body: {"call":12} adds 12, {"mode":1} adds 0.
            // FindMissingFriend expects two players to meet only if each one's set holds the
            // other's id and nothing else.
            _requestedFriends.Add(Regex.Match(body, "\"(?:call|uuid)\":(\\d+)") is { Success: true } friend ? long.Parse(friend.Groups[1].Value) : 0);
            // Each closing brace is replaced, so the body must be a flat object. With the number
            // 5, {} becomes {"wish":5} and {"mode":1} becomes {"mode":1,"wish":5}.
            using var answer = JsonDocument.Parse(_client.SendRequest(method, body.Replace("}", $"{(body == "{}" ? "" : ",")}\"wish\":{++_requestNumber}}}"))!);
            // An error means nowhere, a "vid" is a room to go to at once, and an answer with
            // neither means waiting for "enter".
            _knowsRequestEnded = answer.RootElement.TryGetProperty("error", out _);
            _room = _knowsRequestEnded ? null
                : answer.RootElement.TryGetProperty("vid", out var vid) ? vid.GetString()
                : "";
            _wouldGoAlone |= _room is { Length: > 0 } && _room == previousRoom;
            if (_knowsRequestEnded)
            {
                _requestedFriends.Add(0);
            }
            // An earlier "yes" may be about the previous room.
            _messages.AddRange(_client.TakePushedMessages().Where(static message => message.Method != "yes"));
            _expectedFriends.Clear();
        }

        public void RepeatRequest()
        {
            if (_room is not null)
            {
                Request(_lastRequest.Method, _lastRequest.Body, _lastRequest.WouldGoAlone);
            }
        }

        public void ReplyTo(bool yes, Friend friend)
        {
            if (!_invitations.Remove(friend.Uuid, out var isKnock))
            {
                return;
            }
            var body = $$"""{"uuid":{{friend.Uuid}},"yes":{{(yes ? "true" : "false")}}}""";
            // Accepting an invitation leads to a room, so it counts as a request with a number of
            // its own. Accepting a knock lets the friend in, while the player's own room and
            // request stay as they are.
            if (yes && !isKnock)
            {
                Request("answer", body);
                HasAccepted = true;
                return;
            }
            _client.SendRequest("answer", body);
            HasAccepted |= yes;
            _requestedFriends.Add(yes ? friend.Uuid : 0);
            if (!yes)
            {
                _declined.Add(friend.Name);
            }
        }

        /// <summary>The client declines the invitations that are still on the screen.</summary>
        public void DismissInvitations()
        {
            // These answers aren't recorded in _declined. If the sender were told that the player
            // "said" no, FindFault would report it, unless there was also a real refusal.
            foreach (var sender in _invitations.Keys.Where(_ => !IsDisconnected))
            {
                _client.SendRequest("answer", $$"""{"uuid":{{sender}},"busy":true}""");
            }
        }

        public void Cancel()
        {
            if (!IsDisconnected)
            {
                (_room, _knowsRequestEnded) = (null, true);
                _requestedFriends.Add(0);
                _expectedFriends.Clear();
                _client.SendRequest("cancel", "{}");
            }
        }

        public void Disconnect()
        {
            IsDisconnected = true;
            _client.Dispose();
        }

        public void ReceiveMessages()
        {
            if (IsDisconnected)
            {
                return;
            }
            // A response arrives after all earlier messages.
            _client.SendRequest("list", "{}");
            _messages.AddRange(_client.TakePushedMessages());
            foreach (var (method, body) in _messages.ToArray())
            {
                using var message = JsonDocument.Parse(body);
                var name = message.RootElement.TryGetProperty("name", out var nameElement) ? nameElement.GetString()! : "";
                // A "yes" announces its sender; a "gone" or "no" takes them off again, even if it
                // concerns an older request.
                _ = method == "yes" ? _expectedFriends.Add(name) : method is "gone" or "no" && _expectedFriends.Remove(name);
                var isAboutRequest = message.RootElement.TryGetProperty("wish", out var requestNumber) && requestNumber.GetInt64() == _requestNumber;
                switch (method)
                {
                    case "invite" or "knock":
                        _invitations[message.RootElement.GetProperty(method == "knock" ? "uuid" : "from").GetInt64()] = method == "knock";
                        break;
                    case "gone":
                        _invitations.Remove(message.RootElement.GetProperty("uuid").GetInt64());
                        break;
                    // The friend has refused. A "no" can also have other reasons.
                    case "no" when message.RootElement.TryGetProperty("why", out var reason) && reason.GetString() == "said":
                        _declinedBy.Add(message.RootElement.GetProperty("name").GetString()!);
                        break;
                    case "enter" when isAboutRequest && _room == "":
                        _room = message.RootElement.GetProperty("vid").GetString();
                        break;
                }
                // The player gives up only when the news concerns the latest request. The check
                // for null avoids a second "cancel".
                if (method is "gone" or "no" && isAboutRequest && _room is not null)
                {
                    Cancel();
                }
            }
            _messages.Clear();
        }

        /// <summary>Null when everybody is there who should be.</summary>
        public string? FindMissingFriend(Friend[] all) =>
            _room is not null && all.FirstOrDefault(friend => _expectedFriends.Contains(friend.Name) && friend._room != _room) is { } late
            ? $"still believes that {late.Name} is coming"
            : all.FirstOrDefault(
                friend => _requestedFriends.SetEquals([friend.Uuid]) && friend._requestedFriends.SetEquals([Uuid]) && !IsInCompany(all)) is { } missed
            ? $"doesn't meet {missed.Name}" : null;

        /// <summary>Null when all is well.</summary>
        public string? FindFault(Friend[] all) =>
            _declinedBy.Any(name => !all.Single(friend => friend.Name == name)._declined.Contains(Name)) ? "is notified of a refusal that nobody has sent"
            : IsDisconnected || _wouldGoAlone || _requestNumber == _requestNumberAtStart ? null
            : _room is null && _knowsRequestEnded ? null
            : _room is null ? "isn't notified"
            : _room == "" ? "waits in vain"
            : IsInCompany(all) ? null
            : "is alone";

        /// <summary>
        /// The count includes the player, so more than 1 means that somebody else is in the same
        /// room. Without the check of the length, two waiting players, both with "", would count as
        /// company.
        /// </summary>
        public bool IsInCompany(Friend[] all) => _room is { Length: > 0 } && all.Count(friend => friend._room == _room) > 1;

        /// <summary>Resets the player for the next run.</summary>
        public void Reset()
        {
            // Has to come before the connection is replaced and IsDisconnected is cleared: a
            // connected player withdraws the request from the server, while a disconnected one has
            // no client left to do so.
            Cancel();
            _client = IsDisconnected ? Connect() : _client;
            HasAccepted = false;
            _wouldGoAlone = false;
            IsDisconnected = false;
            _room = null;
            // The number isn't set back to 0, so a late message from this run can't be mistaken
            // for one about a request of the next.
            _requestNumberAtStart = _requestNumber;
            _invitations.Clear();
            _declined.Clear();
            _declinedBy.Clear();
            _expectedFriends.Clear();
            _requestedFriends.Clear();
            _messages.Clear();
        }

        public void Dispose() => _client.Dispose();

        private GatewayClient Connect()
        {
            var client = new GatewayClient(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort));
            client.Login(Name);
            return client;
        }
    }
}
