namespace Morvek.Common;

/// <summary>Converts dates to GUIDs and back.</summary>
public static class UniqueIdHelper
{
    public static string IdFromDate(DateTime date) => new Guid([.. date.Ticks.GetBytes(), .. new byte[8]]).ToString();

    public static DateTime DateFromId(string id) => new(BitConverter.ToInt64(new Guid(id).ToByteArray()));
}
