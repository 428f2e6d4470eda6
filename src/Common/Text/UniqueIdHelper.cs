namespace Morvek.Common;

/// <summary>Dates written as GUIDs.</summary>
public static class UniqueIdHelper
{
    public static string IdFromDate(DateTime date) => new Guid([.. date.Ticks.GetBytes(), .. new byte[8]]).ToString();

    public static DateTime DateFromId(string id) => new(BitConverter.ToInt64(new Guid(id).ToByteArray()));
}
