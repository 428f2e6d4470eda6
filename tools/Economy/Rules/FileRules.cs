using System.Text;

namespace Kelthorn.Tools.Economy.Rules;

internal static class FileRules
{
    /// <summary>Texts that begin with one of these folders are paths of settings files.</summary>
    private static readonly string[] settingsFolders = ["Meta/", "Shop/Sections/", "BattlePass/Seasons/"];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        foreach (Node file in files.All)
        {
            // Config files are stored with one byte per character.
            if (file.Path.StartsWith("Config/"))
            {
                yield return file.Check("contains only ASCII characters", file.AllTexts.All(t => Ascii.IsValid(t)));
            }
            foreach (string path in file.AllTexts.Where(t => settingsFolders.Any(t.StartsWith)).Distinct())
            {
                yield return file.Check($"refers to {path}", files.HasSettings(path));
            }
        }
    }
}
