using System.Text;

namespace Kelthorn.Tools.Economy.Rules;

internal static class FileRules
{
    /// <summary>
    /// Settings folders. If a string in a content file starts with one of these, it must be the path of an existing settings file.
    /// </summary>
    private static readonly string[] settingsFolders = ["Meta/", "Shop/Sections/", "BattlePass/Seasons/"];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        foreach (Node file in files.All)
        {
            // The cipher for config files stores each character in one byte.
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
