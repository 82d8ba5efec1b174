namespace EngineApi;

/// <summary>
/// Decides how far the game advances with each frame. With vertical sync all frames are shown for equally long, however long one took to draw: the game
/// has to advance as evenly, or movements would stutter.
/// </summary>
internal sealed class FramePacer
{
    /// <summary>
    /// In seconds: just enough for screens with 48 frames a second. A machine that usually needs more shows many frames twice, which even steps wouldn't
    /// match.
    /// </summary>
    private const float Slowest = 0.021f;

    /// <summary>In seconds: presenting a frame takes less than this, unless it has to wait for the screen.</summary>
    private const float HandingOver = 0.001f;

    /// <summary>In seconds: a few long frames must not change the average much.</summary>
    private const float MostLearnt = 0.002f;

    private float _usual = 1 / 60f;

    /// <summary>The seconds by which the game is behind.</summary>
    private float _owed;

    /// <summary>The share of recent frames that had to wait for the screen, 0 to 1.</summary>
    private float _waiting;

    /// <summary>Returns the seconds to advance by, from those since the last frame and those of them spent waiting for the screen.</summary>
    public float Next(float length, double heldUp)
    {
        _waiting += ((heldUp > HandingOver ? 1 : 0) - _waiting) * 0.01f;
        _usual += Math.Clamp(length - _usual, -MostLearnt, MostLearnt) * 0.01f;
        var pace = _waiting > 0.1f && _usual < Slowest ? _usual : length;
        _owed += length - pace;
        // Only a lag beyond two frames is made up for at once. All of it would be a jump, again and again while the frame rate drops to half.
        var most = 2 * _usual;
        var beyond = _owed - Math.Clamp(_owed, -most, most);
        // The rest is made up for little by little.
        var step = Math.Max(length / 2, pace + beyond + (_owed - beyond) * 0.03f);
        _owed -= step - pace;
        return step;
    }
}
