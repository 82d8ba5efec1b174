/*
 * Runs an endless coroutine from Start: it makes a child object, lets Build fill it, waits, and
 * destroys it with everything that was put under it.
 */
using System.Collections;

namespace Client.Playground;

/// <summary>Builds child objects, and rebuilds them every few seconds.</summary>
internal sealed class RebuildLoop : ScriptBehaviour
{
    public float Seconds { get; set; } = 5;

    /// <summary>
    /// Has to be set before Start, which begins the first round.
    /// </summary>
    public Action<Transform> Build { get; set; } = null!;

    protected override void Start() => StartCoroutine(Run());

    private IEnumerator Run()
    {
        while (true)
        {
            var content = new GameObject("Show").transform;
            content.SetParent(transform, false);
            Build(content);
            yield return new WaitForSeconds(Seconds);
            Destroy(content.gameObject);
        }
    }
}
