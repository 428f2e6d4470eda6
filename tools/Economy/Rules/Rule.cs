namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Something that the game relies on, and whether the files keep to it.</summary>
/// <param name="Place">The file that the rule is about, or the folder.</param>
public sealed record Rule(string Place, string Text, bool IsKept)
{
    private static readonly Func<GameFiles, IEnumerable<Rule>>[] subjects =
        [FileRules.All, DuelRules.All, LevelRules.All, BotRules.All, ParcelRules.All, QuestRules.All, PassRules.All, ShopRules.All];

    /// <summary>All rules about the files under Settings and Config in a folder. Knows nothing of how they were made.</summary>
    public static IEnumerable<Rule> All(string folder)
    {
        var files = new GameFiles(folder);
        return files.Unreadable.Concat(subjects.SelectMany(subject => Guarded(subject(files))));
    }

    /// <summary>Where something is missing, the rest of its subject can't be tested.</summary>
    private static IEnumerable<Rule> Guarded(IEnumerable<Rule> rules)
    {
        using var each = rules.GetEnumerator();
        while (true)
        {
            Rule? broken = null;
            try
            {
                if (!each.MoveNext()) yield break;
            }
            catch (MissingException e)
            {
                broken = new(e.Place, $"{e.Message} (further rules wait for it)", false);
            }
            yield return broken ?? each.Current;
            if (broken != null) yield break;
        }
    }
}
