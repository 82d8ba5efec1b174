using System.Collections;

namespace Client.Ui;

/// <summary>Moves itself once to the screen position of an object in the world.</summary>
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
        if (anchor != null && Camera.main is { } camera)
        {
            // Keeps its own depth: at the object's depth it would be too far away for the UI camera.
            var position = camera.WorldToScreenPoint(anchor.transform.position);
            transform.position = new Vector3(position.x, position.y, transform.position.z);
        }
    }
}
