using System.Text.Json.Serialization;

namespace Kelthorn.Profile;

/// <summary>A filter condition for a flag list, such as "moderated equals false".</summary>
public sealed record FieldFilterConditions(ConditionCriteria criteria, string fieldName, FieldType fieldType, string fieldValue)
{
    /// <summary>
    /// Whether a flag meets all the given conditions, ignoring those on fields other than <see cref="FlagData.moderated"/>. Used for the
    /// game's own sample flags. The flag server filters its flags itself.
    /// </summary>
    public static bool MatchesAll(IEnumerable<FieldFilterConditions> conditions, FlagData flag) =>
        conditions.All(condition => condition.Matches(flag));

    /// <summary>
    /// Whether a flag meets this condition. Always true for conditions on fields other than <see cref="FlagData.moderated"/>.
    /// </summary>
    public bool Matches(FlagData flag)
    {
        if (fieldName != nameof(FlagData.moderated) || fieldType != FieldType.BOOLEAN) return true;
        if (!bool.TryParse(fieldValue, out bool value))
            throw new ArgumentException($"Failed to parse fieldValue as boolean {fieldValue}");
        return criteria switch
        {
            ConditionCriteria.EQUALS => flag.moderated == value,
            ConditionCriteria.NOT_EQUALS => flag.moderated != value,
            _ => throw new NotImplementedException("ConditionCriteria other than EQUAL or NOT_EQUAL are not implemented"),
        };
    }
}

/// <summary>Comparison operator of a filter condition. Sent to the server as a number.</summary>
public enum ConditionCriteria
{
    EQUALS = 0,
    NOT_EQUALS = 1,
    GREATER = 2,
    LESS = 3,
    GREATER_EQUELAS = 4,
    LESS_EQUALS = 5,
}

[JsonConverter(typeof(JsonStringEnumConverter<FieldType>))]
public enum FieldType
{
    BOOLEAN = 0,
    INT = 1,
}

[JsonConverter(typeof(JsonStringEnumConverter<SortOrder>))]
public enum SortOrder
{
    ASCENDING = 0,
    DESCENDING = 1,
}
