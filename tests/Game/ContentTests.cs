namespace Magpie.GameTests;

public sealed class ContentTests : GameTest
{
    /// Every fault is an error line that names its file, and any error line fails the test.
    [Fact]
    public void Every_file_can_be_read()
    {
        Start();
        Log.Clear();
        var paths = Assets.Paths().ToArray();
        Assert.NotEmpty(paths);
        foreach (string path in paths) Assets.Load<Asset>(path);
        Assert.Empty(Log.Lines.Select(l => l.Text));
    }
}
