namespace EngineApi;

/// <summary>
/// Charges the time of a loop over the scene's objects to the plug-ins that have created these objects, like the time of their own calls. Plug-ins without
/// any time left are stopped soon afterwards. Dispose it after the loop.
/// </summary>
internal ref struct ScriptTimeCharge
{
    private ScriptSandbox? _payer;

    /// <summary>Like <see cref="ChargeTo"/>, but false if the plug-in has no time left.</summary>
    public bool TryChargeTo(ScriptSandbox? payer)
    {
        ChargeTo(payer);
        return payer?.HasTime() ?? true;
    }

    /// <summary>Charges the time from now on to a plug-in; null for the game's own objects.</summary>
    public void ChargeTo(ScriptSandbox? payer)
    {
        if (!ReferenceEquals(payer, _payer))
        {
            _payer?.EndTiming();
            _payer = payer;
            payer?.BeginTiming();
        }
    }

    public void Dispose() => ChargeTo(null);
}
