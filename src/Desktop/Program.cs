/*
 * Runs the command that the options select and returns the exit code: 2 for unusable arguments, 1
 * if a requirement is missing. The order of the checks decides which command wins if several are
 * given: help, scenes, packing, accounts, server and finally the game.
 */
using System.Globalization;
using Client;
using Client.App;
using Client.Playground;
using Client.Script;
using EngineApi;
using EngineApi.Lua;

// Also covers threads that start later, so numbers are read and written alike whatever the
// system's language.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
Options options;
try
{
    options = Options.Parse(args);
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
if (options.ShowHelp)
{
    Console.WriteLine(options.Help);
    return 0;
}
// Before the compatibility types are added: few want to see their scenes, which can still be started by name.
if (options.ListScenes)
{
    foreach (var (attribute, _) in PlaygroundSceneAttribute.All)
    {
        Console.WriteLine($"{attribute.Name,-24}{attribute.About}");
    }
    return 0;
}
CompatibilityTypes.Add();
Startup.SetFolders(options.Data, options.RunsGame);
if (options.PackScripts is { } folder)
{
    ScriptBundle.CreateBundles(Path.Combine(ContentFiles.basePath, "lua"), folder, key: LuaScriptLoader.ABC);
    return 0;
}
// The game itself may run with temporary storage, but accounts must outlast the process.
if (options.UsesServerData && Startup.IsStorageTemporary)
{
    Console.Error.WriteLine("The server needs a data folder that it can write to: choose another one with --data.");
    return 1;
}
if (options.ListPlayers || options.RemovePlayer is not null)
{
    return Accounts.Manage(options);
}
if (options.Serve)
{
    Startup.ConnectParts();
    return EmbeddedServer.Serve(options);
}
if (MatchArguments.GetError(options.Level, options.Mode) is { } error)
{
    Startup.End();
    Console.Error.WriteLine(error);
    return 2;
}
if (!LuaState.IsLibraryInstalled)
{
    Startup.End();
    Console.Error.WriteLine("The game needs LuaJIT and its JSON module. Please install them (on Debian and Ubuntu: libluajit-5.1-2 lua-cjson).");
    return 1;
}
try
{
    Session.Run(options);
}
catch (NoWindowException e)
{
    Startup.End();
    Console.Error.WriteLine($"{e.Message} With --headless the game runs without a window.");
    return 1;
}
// Logged errors change the exit code only with --strict; otherwise a finished run returns 0.
return options.Strict && Debug.errorCount > 0 ? 1 : 0;
