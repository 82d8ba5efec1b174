using Client.Player;

namespace Client.Tests.MapObjects;

/// <summary>Creates objects of levels, and characters that count their damage.</summary>
public abstract class LevelObjectTest : GameTest
{
    /// <summary>Creates a component on an object that is inactive until everything is set.</summary>
    /// <param name="set">Sets the fields of the component.</param>
    /// <param name="addComponents">Adds other components to the object first.</param>
    protected static T Create<T>(Vector3 position = default, Action<T>? set = null, Action<GameObject>? addComponents = null) where T : Component
    {
        var obj = new GameObject(typeof(T).Name) { transform = { position = position } };
        obj.SetActive(false);
        addComponents?.Invoke(obj);
        var made = obj.AddComponent<T>();
        set?.Invoke(made);
        obj.SetActive(true);
        return made;
    }

    /// <summary>A simple character: a root with hit points and a single body.</summary>
    protected static Dummy CreateCharacter(Vector3 position, bool bodyIsWeapon = false)
    {
        var root = new GameObject("Character") { layer = CharacterLayers.First };
        root.SetActive(false);
        root.transform.position = position;
        var bodies = new GameObject("Rigidbodies").transform;
        bodies.SetParent(root.transform, false);
        var body = new GameObject("Torso", typeof(Rigidbody), typeof(SphereCollider), typeof(TagPlayerTorso), typeof(TagPlayerHip), typeof(TagPlayerRightHand),
            typeof(TagPlayerLeftHand), typeof(RigidbodiesBodyUnit))
        { layer = CharacterLayers.First };
        body.transform.SetParent(bodies, false);
        root.AddComponent<PlayerInfo>();
        root.AddComponent<PlayerHealth>();
        root.AddComponent<SyncablePlayer>();
        var dummy = new Dummy(root.AddComponent<PlayerRootScript>(), body.GetComponent<Rigidbody>()!);
        root.SetActive(true);
        body.GetComponent<RigidbodiesBodyUnit>()!.thisIsWeapon = bodyIsWeapon;
        dummy.RestoreHealth();
        return dummy;
    }

    protected sealed record Dummy(PlayerRootScript Root, Rigidbody Body)
    {
        private const int FullHealth = 1_000_000;

        public int DamageTaken => FullHealth - (int)Root.health.hp;

        public void RestoreHealth()
        {
            Root.health.hp = FullHealth;
            Root.health.timeFromAwake = 1;
        }
    }
}
