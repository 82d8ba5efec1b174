using EngineApi;

/// <summary>Saves the screenshots that the command line asks for.</summary>
internal sealed class ScreenshotSchedule(Options options, WindowHost window)
{
    private int _taken;

    public void TakeDue()
    {
        while (_taken < options.ScreenshotTimes.Length && Time.realtimeSinceStartup >= options.ScreenshotTimes[_taken])
        {
            _taken++;
            var extension = Path.GetExtension(options.Screenshot);
            window.Screenshot($"{options.Screenshot![..^extension!.Length]}-{_taken}{extension}");
        }
    }

    /// <summary>At the end of the run: takes the screenshots that are due by now, or a single one if the command line has no times.</summary>
    public void TakeLast()
    {
        TakeDue();
        if (options.Screenshot is { } file && options.ScreenshotTimes.Length == 0)
        {
            window.Screenshot(file);
        }
    }
}
