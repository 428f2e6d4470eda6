using System.Text;

namespace Kelthorn.Rewards;

/// <summary>Log entry for an attempt to draw a card, successful or not.</summary>
internal sealed class RewardCardRecord(RewardCardKind kind, RarityType rarity, string name = "")
{
    public const string Header = "|Resource:Value|      Status|   Card type|      Rarity|PityIndex(T/C)|ResultChance| ExtraChance| BaseChance|";

    private const int CellWidth = 15;

    private readonly List<RepeatCheckEntry> repeatChecks = [];

    public RewardCardKind Kind => kind;

    public RarityType Rarity => rarity;

    public DropOdds Odds { get; set; }

    public string ResultName { get; private set; } = name;

    public int ResultValue { get; set; }

    public bool Generated { get; private set; }

    public void SetResult(string name, int value)
    {
        ResultName = name;
        ResultValue = value;
        Generated = true;
    }

    public void AddRepeatCheck(RepeatCheckEntry check) => repeatChecks.Add(check);

    public override string ToString()
    {
        var row = new StringBuilder("|");
        AddCell($"{ResultName}: {ResultValue}");
        AddCell(Generated ? "Generated" : "Not generated");
        AddCell($"{kind}");
        AddCell($"{rarity}");
        AddCell($"{Odds.Counter}/{Odds.Target}");
        AddCell($"{Odds.Chance}");
        AddCell($"{Odds.ExtraChance}");
        AddCell($"{Odds.BaseChance}");

        foreach (var check in repeatChecks)
            row.Append($"\n\t\t\t\t\t\t\t {check.Name}, {(check.Repeated ? "Repeated" : "Used")}, {check.Chance}, {check.RepeatCount}");
        return row.ToString();

        void AddCell(string text) => row.Append(text.Length < CellWidth ? text.PadLeft(CellWidth) : "\t\t\t").Append('|');
    }
}

/// <summary>How a card was selected for a chest or gift.</summary>
internal enum RewardCardKind
{
    /// <summary>An extra card with specific contents and its own chance.</summary>
    Controlled = 0,

    /// <summary>A card whose rarity was drawn at random.</summary>
    Random = 1,

    /// <summary>A card that is always included.</summary>
    Guaranteed = 2,
}

/// <summary>Log entry for the decision whether to reject a drawn item as a repeat.</summary>
/// <param name="Name">Name of the item.</param>
/// <param name="RepeatCount">The item's repeat counter before the check.</param>
/// <param name="Chance">Chance of rejection, from 0 to 1, or -1 if the item couldn't be rejected.</param>
/// <param name="Repeated">Whether the item was rejected.</param>
internal readonly record struct RepeatCheckEntry(string Name, int RepeatCount, float Chance, bool Repeated);
