/*
 * Runs an endless 11-second loop around one level object. Show builds the object under a fresh
 * content root, AddFighter places a fighter if the demo asks for one, and two seconds later
 * StartAction drops crates, hits the object or sets off a blast. After nine more seconds the
 * content and the fighter are destroyed. Template and the other properties have to be set before
 * Start, which uses them at once.
 */
using System.Collections;
using Client.MapObjects;
using Client.Weapons;

namespace Client.Playground;

/// <summary>Shows one level object in action: builds it with everything that triggers it, and starts over after a while.</summary>
internal sealed class DemoStand : ScriptBehaviour
{
    private const float SecondsBeforeAction = 2;
    private const float LoopSeconds = 11;

    public enum DemoAction
    {
        Nothing,

        /// <summary>A fighter on the object, or on the floor if the object has no collider.</summary>
        FighterOnObject,

        /// <summary>A fighter on the floor in the middle of the stand.</summary>
        FighterOnFloor,

        Crates,
        Hit,
        Blast,
    }

    /// <summary>The object to show.</summary>
    public GameObject Template { get; set; } = null!;

    public Vector3 Position { get; set; }

    public float Stretch { get; set; } = 1;

    public DemoAction Demo { get; set; }

    protected override void Start() => StartCoroutine(Show());

    private IEnumerator Show()
    {
        while (true)
        {
            var content = new GameObject("Show").transform;
            content.SetParent(transform, false);
            var demoObject = Instantiate(Template, content).transform;
            demoObject.localPosition = Position;
            demoObject.localScale = new Vector3(1, 1, Stretch);
            var fighter = AddFighter(demoObject);
            yield return new WaitForSeconds(SecondsBeforeAction);
            StartAction(content, demoObject);
            yield return new WaitForSeconds(LoopSeconds - SecondsBeforeAction);
            Destroy(content.gameObject);
            // Destroying the content doesn't reach the fighter, which is a root object.
            Destroy(fighter);
        }
    }

    private GameObject? AddFighter(Transform demoObject)
    {
        if (Demo is not (DemoAction.FighterOnObject or DemoAction.FighterOnFloor))
        {
            return null;
        }
        // A fighter has to be a root object.
        var fighter = Fighters.Add(Vector3.zero).gameObject;
        // Only the first collider found counts, and its bounds are in world space: with a top at y
        // = 1.5, the fighter starts at 1.7, level with the collider's middle along z. Without a
        // collider it starts 0.2 above the origin of the stand.
        var bounds = demoObject.GetComponentInChildren<Collider>() is { } collider && Demo == DemoAction.FighterOnObject ? collider.bounds : default(Bounds?);
        fighter.transform.position = bounds is { } below ? new Vector3(0, below.max.y + 0.2f, below.center.z) : transform.position + Vector3.up * 0.2f;
        return fighter;
    }

    private void StartAction(Transform content, Transform demoObject)
    {
        for (var i = 0; Demo == DemoAction.Crates && i < 3; i++)
        {
            var crate = DemoScene.CreateBody(PrimitiveType.Cube, transform.position + new Vector3(0, 3 + i * 0.8f, 1.6f - i * 1.5f),
                Vector3.one * 0.7f, DemoScene.Colors[i + 1]);
            // Makes the crate vanish with the content when the round ends.
            crate.transform.SetParent(content);
        }
        // If the object has nothing hittable, a Hit demo does nothing, as the Blast branch can't
        // apply to it.
        if (Demo == DemoAction.Hit && demoObject.GetComponentInChildren<HittableMapObject>() is { } target)
        {
            target.Calculate(damage: 40, damager: null, default, Vector3.forward);
        }
        else if (Demo == DemoAction.Blast)
        {
            var blast = new GameObject("Blast") { transform = { position = transform.position + new Vector3(0, 1, 2.2f) } }.AddComponent<BlastObject>();
            blast.blastSelfAct = true;
            Destroy(blast.gameObject, 1);
        }
    }
}
