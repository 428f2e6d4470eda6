using System.ComponentModel.DataAnnotations;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Settings of all arrow types.</summary>
public sealed record CloudArrowConfig
{
    public const int NUM_ARROWS_IN_QUIVER = 6;

    /// <summary>Settings of each arrow type, in display order.</summary>
    [MinLength(1)] public required IReadOnlyList<CloudArrowType> ArrowTypes { get; init; }

    public CloudArrowType? GetArrowType(ArrowheadType type) => ArrowTypes.FirstOrDefault(a => a.ArrowType == type);

    public bool ContainsArrowType(ArrowheadType type) => GetArrowType(type) is not null;

    public int GetArrowTypeMaxLevel(ArrowheadType type) => GetRequiredArrowType(type).GetMaxLevel();

    /// <summary>Returns the index of an arrow type in <see cref="ArrowTypes"/>, or -1 if it is unknown.</summary>
    public int GetArrowTypeOrder(ArrowheadType type) => ArrowTypes.IndexOf(a => a.ArrowType == type);

    /// <summary>Returns an analytics ID made up of the arrow types in a quiver and their levels, such as "em2_fi3".</summary>
    public string GetQuiverId(IReadOnlyList<QuiverEntry> quiver) =>
        GetQuiverId(quiver.Select(q => q.Type), quiver.GroupBy(q => q.Type).ToDictionary(same => same.Key, same => same.First().Level));

    /// <summary>
    /// Returns an analytics ID made up of the arrow types in the player's own quiver and their levels. Always includes the plain arrow.
    /// </summary>
    /// <param name="slots">Arrow types in the quiver.</param>
    /// <param name="levels">Arrow levels that the player has reached, by arrow type.</param>
    public string GetOwnQuiverId(IEnumerable<ArrowheadType> slots, IReadOnlyDictionary<ArrowheadType, int> levels) =>
        GetQuiverId(slots.Contains(ArrowheadType.Empty) ? slots : slots.Append(ArrowheadType.Empty), levels);

    private string GetQuiverId(IEnumerable<ArrowheadType> quiver, IReadOnlyDictionary<ArrowheadType, int> levels) =>
        string.Join('_', quiver.Select(GetRequiredArrowType).OrderBy(a => a.ArrowRarity).ThenBy(a => a.ArrowType)
            .Select(a => $"{a.AnalyticsArrowId}{levels.GetValueOrDefault(a.ArrowType, 1)}"));

    private CloudArrowType GetRequiredArrowType(ArrowheadType type) => GetArrowType(type) ?? throw new UnsupportedValueException(type);
}
