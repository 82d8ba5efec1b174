/*
 * Checks that a data folder that can't be created is replaced by one that exists: the requested
 * path leads through a file, so no folder can be made there.
 */
using Client.Data;

namespace Client.Tests.App;

public sealed class PlayerFolderTests : GameTest
{
    [Fact]
    public void UnwritableDataFolderIsReplaced()
    {
        var file = Path.GetTempFileName();
        Assert.True(Directory.Exists(PlayerFolder.Open(Path.Combine(file, "folder"))));
        Assert.NotEmpty(PlayerFolder.UnwritableFolder);
        File.Delete(file);
        PlayerFolder.Open(Application.persistentDataPath);
    }
}
