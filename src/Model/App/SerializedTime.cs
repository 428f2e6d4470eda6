using System.Text.Json.Serialization;

namespace Kelthorn.App;

/// <summary>Date and time as stored in settings files, in the player's time zone.</summary>
public readonly record struct SerializedDateTime(
    [property: JsonPropertyName("year")] ushort Year, [property: JsonPropertyName("month")] byte Month, [property: JsonPropertyName("day")] byte Day,
    [property: JsonPropertyName("hour")] byte Hour, [property: JsonPropertyName("minute")] byte Minute)
{
    [JsonIgnore] public DateTime DateTime => new(Year, Month, Day, Hour, Minute, 0);
}

/// <summary>Duration as stored in settings files.</summary>
public readonly record struct SerializedTimeSpan(int Days, int Hours, int Minutes, int Second)
{
    [JsonIgnore] public TimeSpan TimeSpan => new(Days, Hours, Minutes, Second);
}
