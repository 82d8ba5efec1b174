/*
 * Moves its object once, at the end of the frame in which it starts, to the point where the main
 * camera sees the anchor.
 */
using System.Collections;

namespace Client.Ui;

/// <summary>Puts itself once over a thing in the world.</summary>
public sealed class SetUIToPosition : ScriptBehaviour
{
    public GameObject? anchor { get; set; }

    protected override void Start()
    {
        if (anchor != null)
        {
            StartCoroutine(Place());
        }
    }

    private IEnumerator Place()
    {
        yield return new WaitForEndOfFrame();
        // Checked again, since the anchor may have gone during the wait.
        if (anchor != null && Camera.main is { } camera)
        {
            transform.position = camera.WorldToScreenPoint(anchor.transform.position);
        }
    }
}
