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
        if (anchor != null && Camera.main is { } camera)
        {
            // Its depth stays: so far away as the thing is, the camera of the screens sees nothing.
            var place = camera.WorldToScreenPoint(anchor.transform.position);
            transform.position = new Vector3(place.x, place.y, transform.position.z);
        }
    }
}
