namespace Kelthorn.Tools.Economy.Rules;

internal static class EventRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node looks = files.Settings("Meta/InGameEvents")["environments"];
        var given = looks.AllTexts.Where(text => Item.All.Any(item => item.Name == text)).Order();
        yield return looks.Keeps("events give what comes from nowhere else, each thing once", given.SequenceEqual(Item.All.Where(item => item.IsPresent).Select(item => item.Name).Order()));
    }
}
