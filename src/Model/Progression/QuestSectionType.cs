namespace Kelthorn.Progression;

public enum QuestSectionType
{
    Daily = 0,
    Season = 1,
    Sponsor = 2,
}
