namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Something that the game relies on, and whether the files keep to it.</summary>
/// <param name="Place">The file that the rule is about, or the folder.</param>
public sealed record Rule(string Place, string Text, bool IsKept)
{
    private static readonly Func<GameFiles, IEnumerable<Rule>>[] subjects =
        [FileRules.All, DuelRules.All, UpgradeRules.All, LevelRules.All, BotRules.All, ParcelRules.All, QuestRules.All, PassRules.All, ShopRules.All, EventRules.All];

    /// <summary>All rules about the files under Settings and Config in a folder. Knows nothing of how they were made.</summary>
    public static IEnumerable<Rule> All(string folder)
    {
        var files = new GameFiles(folder);
        return files.Unreadable.Concat(subjects.SelectMany(subject => Test(subject, files)));
    }

    private static List<Rule> Test(Func<GameFiles, IEnumerable<Rule>> subject, GameFiles files)
    {
        List<Rule> rules = [];
        try
        {
            foreach (Rule rule in subject(files)) rules.Add(rule);
        }
        catch (Exception e)
        {
            string place = (e as MissingException)?.Place ?? "Settings";
            rules.Add(new(place, $"{e.Message} (further {subject.Method.DeclaringType!.Name} wait for it)", false));
        }
        return rules;
    }
}
