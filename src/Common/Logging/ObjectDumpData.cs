namespace Morvek.Common;

/// <summary>Type and fields of an object, as read by <see cref="ReflectionDumpHelper"/>.</summary>
public readonly record struct ObjectDumpData(string TypeName, string Namespace, string Label, IReadOnlyList<FieldDumpData> Fields);

public readonly record struct FieldDumpData(string Name, Type Type, object? Value);
