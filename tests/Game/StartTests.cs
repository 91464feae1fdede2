namespace Magpie.GameTests;

public sealed class StartTests : GameTest
{
    [Fact]
    public void The_program_comes_up()
    {
        Start();
        Loop.Play(.1f);
        Assert.Equal("Start", Scenes.Current.Name);
    }
}
