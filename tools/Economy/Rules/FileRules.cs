using System.Text;

namespace Kelthorn.Tools.Economy.Rules;

internal static class FileRules
{
    /// <summary>Texts that begin with one of these folders are paths of settings files.</summary>
    private static readonly string[] roots = ["Meta/", "Shop/Sections/", "BattlePass/Seasons/"];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        foreach (Node file in files.All)
        {
            // Config files are stored with one byte per character.
            if (file.Place.StartsWith("Config/"))
            {
                yield return file.Keeps("contains only ASCII characters", file.AllTexts.All(t => Ascii.IsValid(t)));
            }
            foreach (string path in file.AllTexts.Where(t => roots.Any(t.StartsWith)).Distinct())
            {
                yield return file.Keeps($"refers to {path}", files.HasSettings(path));
            }
        }
    }
}
