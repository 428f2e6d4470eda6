using System.Text;

namespace Kelthorn.Rewards;

/// <summary>How a card came, or failed to come. For the log.</summary>
internal sealed class RewardCardRecord(RewardCardKind kind, RarityType rarity, string name = "")
{
    public const string Header = "|Resource:Value|      Status|   Card type|      Rarity|PityIndex(T/C)|ResultChance| ExtraChance| BaseChance|";

    private const int CellWidth = 15;

    private readonly List<RepeatCheckEntry> repeatChecks = [];

    public RewardCardKind Kind => kind;

    public RarityType Rarity => rarity;

    public DropOdds Prospect { get; set; }

    public string ResultName { get; private set; } = name;

    public int ResultValue { get; set; }

    public bool Generated { get; private set; }

    public void SetResult(string name, int value) => (ResultName, ResultValue, Generated) = (name, value, true);

    public void AddRepeatCheck(RepeatCheckEntry check) => repeatChecks.Add(check);

    public override string ToString()
    {
        var row = new StringBuilder("|");
        AddCell($"{ResultName}: {ResultValue}");
        AddCell(Generated ? "Generated" : "Not generated");
        AddCell($"{kind}");
        AddCell($"{rarity}");
        AddCell($"{Prospect.Counter}/{Prospect.Target}");
        AddCell($"{Prospect.Chance}");
        AddCell($"{Prospect.Extra}");
        AddCell($"{Prospect.Base}");
        foreach (var check in repeatChecks) row.Append($"\n\t\t\t\t\t\t\t {check.Name}, {(check.Repeated ? "Repeated" : "Used")}, {check.Chance}, {check.RepeatCount}");
        return row.ToString();

        void AddCell(string text) => row.Append(text.Length < CellWidth ? text.PadLeft(CellWidth) : "\t\t\t").Append('|');
    }
}

internal enum RewardCardKind
{
    /// <summary>A certain thing beside the cards.</summary>
    Controlled = 0,

    Random = 1,

    /// <summary>Always there.</summary>
    Guaranteed = 2,
}

/// <param name="RepeatCount">How often the thing had come before.</param>
/// <param name="Chance">That it is turned down; -1 where nothing would.</param>
internal readonly record struct RepeatCheckEntry(string Name, int RepeatCount, float Chance, bool Repeated);
