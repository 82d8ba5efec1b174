using Client.Net;
using Server;

/// <summary>For operators: lists and deletes the accounts of this computer's server.</summary>
internal static class Accounts
{
    /// <summary>Returns the exit code.</summary>
    public static int Manage(Options options)
    {
        if (!ServerAdministration.HasData(ServerAddress.LocalServerFolder))
        {
            Console.Error.WriteLine($"There is no server data in {ServerAddress.LocalServerFolder}.");
            return 1;
        }
        try
        {
            if (options.RemovePlayer is { } uuid)
            {
                if (!IsRemovalConfirmed(uuid))
                {
                    return 1;
                }
                var isRemoved = ServerAdministration.RemovePlayer(ServerAddress.LocalServerFolder, uuid);
                Console.WriteLine(isRemoved ? $"Player {uuid} and all their maps have been deleted." : $"There is no player {uuid}.");
                return isRemoved ? 0 : 1;
            }
            Console.WriteLine($"{"number",-10}{"maps",6}{"backups",9}  {"last address",-17}name");
            // Names come last, since the letters of some languages are wider.
            foreach (var player in ServerAdministration.ListPlayers(ServerAddress.LocalServerFolder))
            {
                Console.WriteLine($"{player.Uuid,-10}{player.Maps,6}{player.MapBackups,9}  {player.Address,-17}{player.Name}");
            }
            return 0;
        }
        catch (ServerDataException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    /// <summary>Asks the operator, since players' numbers often differ in one digit, and nothing brings their maps back. Scripts aren't asked.</summary>
    private static bool IsRemovalConfirmed(long uuid)
    {
        if (Console.IsInputRedirected
            || ServerAdministration.ListPlayers(ServerAddress.LocalServerFolder).FirstOrDefault(known => known.Uuid == uuid) is not { } player)
        {
            return true;
        }
        Console.Write($"Delete {player.Name} for good, with {player.Maps} maps and {player.MapBackups} backups? [y/N] ");
        var isConfirmed = Console.ReadLine()?.Trim().ToLowerInvariant() is "y" or "yes";
        if (!isConfirmed)
        {
            Console.WriteLine("Nothing has been deleted.");
        }
        return isConfirmed;
    }
}
