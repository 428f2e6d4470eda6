namespace Morvek.Common;

/// <summary>Reads fields and properties by reflection, for the log and for developer tools.</summary>
public static class ReflectionDumpHelper
{
    public static ObjectDumpData Dump(object it, string label) => new(it.GetType().Name, it.GetType().Namespace ?? "", label, GetFieldDumps(it));

    /// <summary>Returns the public fields of an object with their values.</summary>
    public static List<FieldDumpData> GetFieldDumps(object it) =>
        [.. it.GetType().GetFields().Select(field => new FieldDumpData(field.Name, field.FieldType, field.GetValue(it)))];

    public static object? GetPropertyValue(object it, string propertyName)
    {
        var property = it.GetType().GetProperty(propertyName)
            ?? throw new ArgumentException($"{it.GetType().Name} has no public property \"{propertyName}\".", nameof(propertyName));
        return property.GetValue(it);
    }
}
