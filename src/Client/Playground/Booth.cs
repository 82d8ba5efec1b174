/*
 * Repeats an 11-second show of one level object. Show builds the object and lets Bring add crates
 * or a character, waits 2.5 seconds, has Prod hit the object or set off a blast, and clears up
 * after another 8.5 seconds. The properties have to be set before Start, which begins the first
 * round at once; a changed Template, Place or Length counts from the next round.
 */
using System.Collections;
using Client.MapObjects;
using Client.Player;
using Client.Weapons;

namespace Client.Playground;

/// <summary>Shows one thing of a level at work: builds it, gives it what it needs to do something, and after a while begins anew.</summary>
internal sealed class Booth : ScriptBehaviour
{
    private const float TimeToLook = 2.5f;
    private const float Round = 11;

    public enum Trial
    {
        Nothing,
        Visitor,
        Crates,
        Hit,
        Blast,
    }

    /// <summary>What is shown, and where in the booth.</summary>
    public GameObject Template { get; set; } = null!;

    public Vector3 Place { get; set; }

    public float Length { get; set; } = 1;

    public Trial Try { get; set; }

    protected override void Start() => StartCoroutine(Show());

    private IEnumerator Show()
    {
        while (true)
        {
            var show = new GameObject("Show").transform;
            show.SetParent(transform, false);
            var thing = Instantiate(Template, show).transform;
            thing.localPosition = Place;
            thing.localScale = new Vector3(1, 1, Length);
            var visitor = Bring(show);
            yield return new WaitForSeconds(TimeToLook);
            Prod(thing);
            yield return new WaitForSeconds(Round - TimeToLook);
            Destroy(show.gameObject);
            // The character is no child of the show, so it needs its own Destroy; the crates go
            // with the show.
            Destroy(visitor);
        }
    }

    private GameObject? Bring(Transform show)
    {
        for (var i = 0; Try == Trial.Crates && i < 3; i++)
        {
            // The three crates start at heights 3, 3.8 and 4.6 and at z 1.6, 0.1 and -1.4,
            // relative to the booth.
            var crate = Stage.Thing(PrimitiveType.Cube, transform.position + new Vector3(0, 3 + i * 0.8f, 1.6f - i * 1.5f), Vector3.one * 0.7f, Stage.Seats[i + 1]);
            crate.transform.SetParent(show);
        }
        if (Try != Trial.Visitor)
        {
            return null;
        }
        // A character has to stand at the top of its tree.
        var visitor = EngineApi.Template.Load("Misc/Game/Character/Character.template").Instantiate();
        visitor.transform.position = transform.position + new Vector3(0, Place.y + 0.8f, 0);
        return visitor;
    }

    private void Prod(Transform thing)
    {
        if (Try == Trial.Hit && thing.GetComponentInChildren<HittableMapObject>() is { } target)
        {
            target.Calculate(40, null, default, Vector3.forward);
        }
        else if (Try == Trial.Blast)
        {
            // The blast stays outside the show as well, which is why it gets its own removal after
            // a second.
            var blast = new GameObject("Blast") { transform = { position = transform.position + new Vector3(0, 1, 2.2f) } }.AddComponent<BlastObject>();
            blast.blastSelfAct = true;
            Destroy(blast.gameObject, 1);
        }
    }
}
