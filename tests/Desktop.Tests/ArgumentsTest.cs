namespace Kelthorn.Desktop.Tests;

public sealed class ArgumentsTest
{
    /// <summary>No command of theirs may touch a player's progress.</summary>
    [TestCase("", "Kelthorn")]
    [TestCase("--raster --dev", "Kelthorn-dev")]
    [TestCase("--data mine --dev", "mine")]
    public void DevelopersHaveAFolderOfTheirOwn(string line, string folder)
    {
        var arguments = Arguments.Read(line.Split(' ', StringSplitOptions.RemoveEmptyEntries))!;
        Assert.That((Path.GetFileName(arguments.Folder), arguments.IsForDevelopers), Is.EqualTo((folder, line.Contains("--dev"))));
    }
}
