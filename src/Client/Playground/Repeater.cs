/*
 * Keeps a short show going: each round of the coroutine fills a fresh child object through Build,
 * and destroys it after Seconds, before the next round begins.
 */
using System.Collections;

namespace Client.Playground;

/// <summary>Builds child objects, and rebuilds them every few seconds.</summary>
internal sealed class Repeater : ScriptBehaviour
{
    public float Seconds { get; set; } = 5;

    /// <summary>
    /// Assign it before Start; what it creates must go under the given transform to be removed with
    /// it.
    /// </summary>
    public Action<Transform> Build { get; set; } = null!;

    protected override void Start() => StartCoroutine(Run());

    private IEnumerator Run()
    {
        while (true)
        {
            var show = new GameObject("Show").transform;
            show.SetParent(transform, false);
            Build(show);
            yield return new WaitForSeconds(Seconds);
            Destroy(show.gameObject);
        }
    }
}
