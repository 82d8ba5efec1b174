namespace EngineApi;

/// <summary>
/// How far the game moves on with each picture. Where finished pictures wait for the screen, it shows each for as long as the others, however long one took
/// to make: the game goes on as evenly, or whatever moves would jerk.
/// </summary>
internal sealed class Stride
{
    /// <summary>
    /// Seconds: just enough for screens with 48 pictures a second. A machine that usually needs more shows many pictures twice, and even steps wouldn't
    /// fit that.
    /// </summary>
    private const float Slowest = 0.021f;

    /// <summary>Seconds in which a picture is handed over where none waits.</summary>
    private const float HandingOver = 0.001f;

    /// <summary>Seconds: a few long pictures say little about the others.</summary>
    private const float MostLearnt = 0.002f;

    private float _usual = 1 / 60f;

    /// <summary>Seconds that the game is behind.</summary>
    private float _owed;

    /// <summary>How many of the last pictures had to wait: 0 none, 1 all.</summary>
    private float _waiting;

    /// <summary>Takes the seconds since the last picture was begun, and for how many of them the screen held the game up.</summary>
    public float Next(float length, double heldUp)
    {
        _waiting += ((heldUp > HandingOver ? 1 : 0) - _waiting) * 0.01f;
        _usual += Math.Clamp(length - _usual, -MostLearnt, MostLearnt) * 0.01f;
        var pace = _waiting > 0.1f && _usual < Slowest ? _usual : length;
        _owed += length - pace;
        // What is beyond two pictures is made good at once. All together would be a leap, again and again where pictures begin to come half as often.
        var most = 2 * _usual;
        var beyond = _owed - Math.Clamp(_owed, -most, most);
        // The rest follows little by little.
        var step = Math.Max(length / 2, pace + beyond + (_owed - beyond) * 0.03f);
        _owed -= step - pace;
        return step;
    }
}
