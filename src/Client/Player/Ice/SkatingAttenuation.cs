namespace Client.Player;

/// <summary>A surface that slows down fighters who slide over it.</summary>
public sealed class SkatingAttenuation : ScriptBehaviour
{
    /// <summary>The momentum that is lost in a second, for each part of the fighter that touches the surface.</summary>
    public float attenuationFactor = 0.5f;

    protected override void OnCollisionStay(Collision collision)
    {
        if (CharacterLayers.Contains(collision.gameObject.layer) && collision.transform.root.GetComponent<SkatingWidget>() is { } state)
        {
            state.displacementFactor = Mathf.MoveTowards(state.displacementFactor, 0, attenuationFactor * Time.deltaTime);
        }
    }
}
