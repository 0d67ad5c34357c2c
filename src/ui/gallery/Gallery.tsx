import { ScrollView, View } from 'react-native';
import { Button } from '../Button';
import { Card } from '../Card';
import { Icon } from '../Icon';
import { QuilloraMark } from '../QuilloraMark';
import { SunmiWordmark } from '../SunmiWordmark';
import { Text } from '../Text';
import { useTheme } from '../theme/useTheme';

export function Gallery() {
  const { colors, toggleTheme } = useTheme();
  return (
    <ScrollView style={{ backgroundColor: colors.background }} contentContainerStyle={{ padding: 24, gap: 16 }}>
      <Button title="Theme" onPress={toggleTheme} />
      <Text variant="h1">Titre 1 CHF 1'111.10</Text>
      <Text variant="h2">Titre 2 € 1'000.00</Text>
      <Text>1111111</Text><Text>0000000</Text>
      <View style={{ flexDirection: 'row', gap: 12, flexWrap: 'wrap' }}>
        {(['primary','secondary','danger','success','warning','outline','ghost','surface'] as const).map((v) => <Button key={v} variant={v} title={v} icon="add" />)}
        {(['sm','md','lg'] as const).map((v) => <Button key={v} size={v} title={v} icon="card-outline" />)}
        <Button title="x" loading /><Button title="Off" disabled />
      </View>
      <View style={{ flexDirection: 'row', gap: 12 }}>
        {(['default','elevated','outlined'] as const).map((v) => <Card key={v} variant={v}><Text>{v}</Text></Card>)}
        <View style={{backgroundColor:'#1968F1', padding: 20}}><QuilloraMark size={100} /></View>
        <View style={{backgroundColor:'#FF7019', padding: 20}}><SunmiWordmark width={200} /></View>
        <Icon name="cart" color={colors.text} size={40} />
        <Icon name="credit-card" library="Material" color={colors.text} size={40} />
        <Icon name="cc-visa" library="FA" color={colors.text} size={40} />
        <Icon name="cloud-lock-outline" library="MaterialDesignIcons" color={colors.text} size={40} />
      </View>
    </ScrollView>
  );
}
