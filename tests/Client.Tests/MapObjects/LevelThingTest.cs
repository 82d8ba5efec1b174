/*
 * Provides a base for tests of level objects: a host without a display, a recorded link and simple
 * characters. The link is a static that outlives a test, so Connect replaces it and Dispose puts
 * an offline one back. Hits on a DummyPart travel up to the Dummy on the root, where they are
 * added up.
 */
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Client.Tests.MapObjects;

/// <summary>An empty level, a connection to record what the host sends, and characters that count their wounds.</summary>
public abstract class LevelThingTest : IDisposable
{
    protected LevelThingTest()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        ComponentTypes.Register(typeof(SyncableMapObject).Assembly);
    }

    /// <summary>
    /// The initializer runs before the body of the constructor, so the host exists before the
    /// content roots are set.
    /// </summary>
    protected HeadlessHost Host { get; } = new();

    public void Dispose()
    {
        IBattleLink.Live = new OfflineLink();
        Host.Dispose();
    }

    protected static FakeLink Connect(bool isHost)
    {
        var link = new FakeLink { IsHost = isHost };
        IBattleLink.Live = link;
        return link;
    }

    /// <summary>
    /// The object stays inactive until the other components and the fields are set, so that the
    /// code that runs on waking finds them complete.
    /// </summary>
    protected static T Make<T>(Vector3 position = default, Action<T>? set = null, Action<GameObject>? body = null) where T : Component
    {
        var thing = new GameObject(typeof(T).Name) { transform = { position = position } };
        thing.SetActive(false);
        body?.Invoke(thing);
        var made = thing.AddComponent<T>();
        set?.Invoke(made);
        thing.SetActive(true);
        return made;
    }

    /// <summary>A simple character: a root with hit points and one body of the usual kind.</summary>
    protected static Dummy Character(Vector3 position, bool isWeapon = false)
    {
        var root = new GameObject("Character") { layer = CharacterLayers.First };
        root.SetActive(false);
        root.transform.position = position;
        // The part looks for this component on the topmost object, so a character must not be
        // placed under another object.
        var dummy = root.AddComponent<Dummy>();
        var bodies = new GameObject("Rigidbodies").transform;
        bodies.SetParent(root.transform, false);
        var body = new GameObject("Torso", typeof(Rigidbody), typeof(SphereCollider), typeof(TagPlayerTorso), typeof(TagPlayerHip), typeof(TagPlayerRightHand),
            typeof(TagPlayerLeftHand), typeof(DummyPart)) { layer = CharacterLayers.First };
        body.transform.SetParent(bodies, false);
        body.GetComponent<DummyPart>()!.thisIsWeapon = isWeapon;
        root.AddComponent<PlayerInfo>();
        dummy.Root = root.AddComponent<PlayerRootScript>();
        dummy.Body = body.GetComponent<Rigidbody>()!;
        root.SetActive(true);
        return dummy;
    }

    protected sealed class Dummy : ScriptBehaviour, ICharacterHealth
    {
        public int Wounds { get; private set; }

        public PlayerRootScript Root { get; set; } = null!;

        public Rigidbody Body { get; set; } = null!;

        public void TakeDamage(PlayerRootScript? damager, int how) => Wounds += how;
    }

    protected sealed class DummyPart : ScriptBehaviour, ICharacterPart
    {
        public bool thisIsWeapon { get; set; }

        /// <summary>
        /// The cast drops fractions: a damage of 9.9 counts as 9.
        /// </summary>
        public void TakeDamageWithParticle(float damage, Vector3 position, Vector3 direction, PlayerRootScript? damager) =>
            transform.root.GetComponent<Dummy>()!.TakeDamage(damager, (int)damage);

        /// <summary>
        /// Stays empty so that a hit that is shown in advance isn't counted twice.
        /// </summary>
        public void TakeDamageWithParticlePreShow(float damage, Vector3 position, Vector3 direction) { }
    }
}
