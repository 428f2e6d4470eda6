namespace Kelthorn.Tools.Economy.Rules;

internal static class EventRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node looks = files.Settings("Meta/InGameEvents")["environments"];
        var given = looks.AllTexts.Where(text => Item.All.Any(item => item.Name == text)).Order();
        var eventItems = Item.All.Where(item => item.IsPresent).Select(item => item.Name).Order();
        yield return looks.Keeps("events give each event-only item exactly once", given.SequenceEqual(eventItems));
    }
}
