using System.Text.Json.Serialization;

namespace Kelthorn.Profile;

/// <summary>What the flags of a query have in common.</summary>
public sealed record FieldFilterConditions(ConditionCriteria criteria, string fieldName, FieldType fieldType, string fieldValue)
{
    /// <summary>For flags that come from a file. Only "moderated" is looked at.</summary>
    public static bool MatchesAll(IEnumerable<FieldFilterConditions> conditions, FlagData flag) => conditions.All(condition => condition.Matches(flag));

    public bool Matches(FlagData flag)
    {
        if (fieldName != nameof(FlagData.moderated) || fieldType != FieldType.BOOLEAN) return true;
        if (!bool.TryParse(fieldValue, out bool value)) throw new ArgumentException($"Failed to parse fieldValue as boolean {fieldValue}");
        return criteria switch
        {
            ConditionCriteria.EQUALS => flag.moderated == value,
            ConditionCriteria.NOT_EQUALS => flag.moderated != value,
            _ => throw new NotImplementedException("ConditionCriteria other than EQUAL or NOT_EQUAL are not implemented"),
        };
    }
}

/// <summary>The server knows them by their numbers.</summary>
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
