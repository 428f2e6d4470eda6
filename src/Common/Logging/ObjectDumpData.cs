namespace Morvek.Common;

/// <summary>What <see cref="ReflectionDumpHelper"/> read from an object.</summary>
public readonly record struct ObjectDumpData(string TypeName, string Namespace, string Label, IReadOnlyList<FieldDumpData> Fields);

public readonly record struct FieldDumpData(string Name, Type Type, object? Value);
