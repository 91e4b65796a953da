/** Who runs the service. Each company that builds the application names itself in the build settings. */
export const operator = {
  name: process.env.EXPO_PUBLIC_OPERATOR_NAME || '【待填写：运营主体名称】',
  registration: process.env.EXPO_PUBLIC_OPERATOR_REGISTRATION || '【待填写：统一社会信用代码】',
  address: process.env.EXPO_PUBLIC_OPERATOR_ADDRESS || '【待填写：联系地址】',
  email: process.env.EXPO_PUBLIC_OPERATOR_EMAIL || '【待填写：联系邮箱】',
};

export const operatorDetails = `> 运营主体：${operator.name}
> 统一社会信用代码：${operator.registration}
> 联系邮箱：${operator.email}
> 联系地址：${operator.address}`;
