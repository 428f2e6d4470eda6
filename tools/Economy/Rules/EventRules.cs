namespace Kelthorn.Tools.Economy.Rules;

internal static class EventRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node looks = files.Settings("Meta/InGameEvents")["environments"];
        var given = looks.AllTexts.Where(text => CustomizationItem.All.Any(item => item.Name == text)).Order();
        var eventItems = CustomizationItem.All.Where(item => item.IsEventPresent).Select(item => item.Name).Order();
        yield return looks.Check("events give each event-only item exactly once", given.SequenceEqual(eventItems));
    }
}
