/*
 * Checks that startup still ends with an existing data folder if the requested one can't be
 * created, because its path leads through a file.
 */
using Client.App;

namespace Client.Tests.App;

public sealed class StartupTests : GameTest
{
    [Fact]
    public void WithoutADataFolderTheGameStartsAllTheSame()
    {
        var file = Path.GetTempFileName();
        Startup.Prepare(Path.Combine(file, "folder"));
        Assert.True(Directory.Exists(Application.persistentDataPath));
        File.Delete(file);
    }
}
