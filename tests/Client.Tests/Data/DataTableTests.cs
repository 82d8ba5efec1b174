/*
 * Writes protobuf bytes by hand as updated files, and compares the rows, the JSON and the bytes
 * that DataTables and the row type make of them. The table is replaced by a damaged one midway, so
 * the second read must not return the earlier rows.
 */
using Client.Data;
using Client.Data.Tables.rank;
using Google.Protobuf;

namespace Client.Tests.Data;

public sealed class DataTableTests : GameTest
{
    [Fact]
    public void TablesAreReadFromUpdatesAndEmptyIfDamaged()
    {
        // Includes a field that this program doesn't know, which is preserved.
        byte[] row = [8, 0, 18, 1, (byte)'K', 0xF8, 1, 7];
        AddUpdatedFile("Tables/rank.bytes", [10, (byte)row.Length, .. row]);
        var rows = ((tb)DataTables.Read("rank")).Rank;
        Assert.Equal((0u, "K", 0u), (rows[0].Id, rows[0].Name, rows[0].BeDetectedFix));
        Assert.Equal(row, rows[0].ToByteArray());
        Assert.Equal("""{"rank":[{"id":0,"name":"K","beDetectedFix":0,"resname":""}]}""", DataTables.ReadJson("rank"));

        // The data ends in the middle of a field, so it can't be parsed.
        AddUpdatedFile("Tables/rank.bytes", [10, 200]);
        Assert.Equal("""{"rank":[]}""", DataTables.ReadJson("rank"));
        Assert.Single(Errors);
        Assert.Equal("", DataTables.ReadJson("../rank"));
        Assert.Equal<byte>([8, 0], new rank_item().ToByteArray());
    }
}
