namespace Kelthorn.Tools.Economy.Rules;

internal static class QuestRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node quests = files.Settings("Meta/Quests/QuestSettings");
        Node[] kinds = quests["_quests"].List;
        Rule Rule(string text, bool isFollowed) => quests.Check(text, isFollowed);

        var types = Enum.GetNames<Progression.QuestType>().Except([nameof(Progression.QuestType.None)]);
        yield return Rule("there is exactly one quest of each type", quests["_quests"].TextsOf("Type").HasSameTextsAs(types));
        foreach (Node quest in kinds)
        {
            string type = quest["Type"].Text;
            Node[] goals = quest["Difficulties"].List;
            yield return Rule($"{type}: difficulties are in order", goals.Select(g => (int)g["Difficulty"].Enum<QuestDifficulty>()).CountsFrom(0));
            yield return Rule($"{type}: has enough difficulties", goals.Length >= (type == "WatchAds" ? 4 : 3));
            yield return Rule($"{type}: every difficulty has a goal", goals.All(g => g["ProgressBar"].Int > 0 || g["ProgressBarMultiplier"].Float > 0));
        }

        yield return Rule("rewards are in order of difficulty",
            quests["_QuestReward"].TextsOf("Difficulty").SequenceEqual(Quests.Difficulties.Select(d => $"{d}")));
        yield return Rule("the royal gift exists", files.HasSettings($"Meta/Gifts/{quests["_royalGiftName"].Text}"));
        foreach (Node section in quests["_SectionQuestSettings"].List)
        {
            string type = section["SectionType"].Text;
            yield return Rule($"{type}: gets new quests on at least one day", section["ListDayOfGenerationQuest"].List.Length > 0);
            if (type == "Season")
            {
                yield return Rule("every season slot has a limit", section["ListQuestSlots"].List.All(slot => HasLimit(section, slot)));
            }
        }
    }

    private static bool HasLimit(Node section, Node slot) => section["QuestsLimit"].List.Any(l =>
        l["IsFreeSlot"].Bool == slot["IsFreeSlot"].Bool && l["QuestDifficulty"].Text == slot["DifficultySlot"].Text);
}
