namespace Kelthorn.Desktop.Tests;

public sealed class ArgumentsTest
{
    /// <summary>Developer mode has its own data folder, so that its console commands can't damage a player's progress.</summary>
    [TestCase("", "Kelthorn")]
    [TestCase("--raster --dev", "Kelthorn-dev")]
    [TestCase("--data mine --dev", "mine")]
    public void DevelopersHaveAFolderOfTheirOwn(string line, string folder)
    {
        var arguments = Arguments.Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries))!;
        Assert.That((Path.GetFileName(arguments.Folder), arguments.IsForDevelopers), Is.EqualTo((folder, line.Contains("--dev"))));
    }
}
