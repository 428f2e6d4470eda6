namespace Kelthorn.Desktop.Tests;

public sealed class ArgumentsTest
{
    /// <summary>Developer mode has its own data folder, so that its console commands can't damage a player's progress.</summary>
    [TestCase("", "Kelthorn")]
    [TestCase("--raster --dev", "Kelthorn-dev")]
    [TestCase("--data mine --dev", "mine")]
    public void DeveloperModeHasItsOwnDataFolder(string commandLine, string folder)
    {
        var arguments = Arguments.Parse(commandLine.Split(' ', StringSplitOptions.RemoveEmptyEntries))!;
        Assert.That((Path.GetFileName(arguments.DataFolder), arguments.IsForDevelopers), Is.EqualTo((folder, commandLine.Contains("--dev"))));
    }
}
