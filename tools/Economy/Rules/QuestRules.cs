namespace Kelthorn.Tools.Economy.Rules;

internal static class QuestRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node quests = files.Settings("Meta/Quests/QuestSettings");
        Node[] kinds = quests["_quests"].List;
        Rule Rule(string text, bool isKept) => quests.Keeps(text, isKept);

        yield return Rule("each kind of quest once", quests["_quests"].TextsOf("Type").IsSetOf(Enum.GetNames<Progression.QuestType>().Except([nameof(Progression.QuestType.None)])));
        foreach (Node quest in kinds)
        {
            string type = quest["Type"].Text;
            Node[] goals = quest["Difficulties"].List;
            yield return Rule($"{type}: difficulties in order", goals.Select(g => (int)g["Difficulty"].Enum<QuestDifficulty>()).CountsFrom(0));
            yield return Rule($"{type}: enough difficulties", goals.Length >= (type == "WatchAds" ? 4 : 3));
            yield return Rule($"{type}: each has a goal", goals.All(g => g["ProgressBar"].Int > 0 || g["ProgressBarMultiplier"].Float > 0));
        }
        yield return Rule("rewards in the order of difficulty",
            quests["_QuestReward"].TextsOf("Difficulty").SequenceEqual(Quests.Difficulties.Select(d => $"{d}")));
        yield return Rule("there is a royal gift", files.HasSettings($"Meta/Gifts/{quests["_royalGiftName"].Text}"));
        foreach (Node section in quests["_SectionQuestSettings"].List)
        {
            string type = section["SectionType"].Text;
            yield return Rule($"{type}: is filled on some day", section["ListDayOfGenerationQuest"].List.Length > 0);
            if (type == "Season")
            {
                yield return Rule("a limit for every season slot", section["ListQuestSlots"].List.All(slot => HasLimit(section, slot)));
            }
        }
    }

    private static bool HasLimit(Node section, Node slot) => section["QuestsLimit"].List.Any(l =>
        l["IsFreeSlot"].Bool == slot["IsFreeSlot"].Bool && l["QuestDifficulty"].Text == slot["DifficultySlot"].Text);
}
